#pragma once

#include <string>

#include "base/Enumeration.h"

namespace shell {

// What an id stands for. The site draws each kind in one size: icons 250x250, screenshots 576x324, heads 100x100,
// figures 352x352.
ENUMERATION(PictureKind, Address, GameToken, GameIcon, Screenshot, Badge, Outfit, Head, Figure);

struct PictureId {
  PictureKind kind = PictureKind::Address;
  std::string id = {};  // "": there is none
  bool operator==(const PictureId&) const = default;
  std::string key() const { return std::string(toText(kind)) + id; }
};

}  // namespace shell
