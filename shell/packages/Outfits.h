#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "common/SharedNames.h"
#include "common/http/Fetch.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"

SHARED_NAMES(shell)

// What the user has put together in the avatar editor and kept.
namespace shell {

struct SavedOutfit {
  OutfitId id;
  std::string name;
  bool operator==(const SavedOutfit&) const = default;
};
struct Outfits {
  std::vector<SavedOutfit> all = {};
  OutfitId worn = {};  // the last one that they have put on here; "" once they wear a package
  bool operator==(const Outfits&) const = default;
};

namespace actions {
struct SetOutfits {
  static constexpr std::string_view type = "SetOutfits";
  std::vector<SavedOutfit> all;
};
struct SetWornOutfit {
  static constexpr std::string_view type = "SetWornOutfit";
  OutfitId outfitId;
};
}  // namespace actions

namespace slices {
extern const kelta::Slice<Outfits> SavedOutfits;
}

namespace thunks {
extern const Fetch<Done(Session&)> FetchOutfits;
extern const Fetch<Done(Session&, OutfitId)> WearOutfit;
}  // namespace thunks

}  // namespace shell
