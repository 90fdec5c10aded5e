#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "common/Ids.h"

namespace chat {

struct MessagePart {  // a text, or a game, known by one of its ids
  std::string text = {};
  PlaceId placeId = {};
  UniverseId universeId = {};
  bool isGame() const { return !placeId.empty() || !universeId.empty(); }
  bool operator==(const MessagePart&) const = default;
};

// Cuts a message at the links to the site's game pages. The whole word around a link goes with it.
std::vector<MessagePart> splitAtGameLinks(std::string_view content);

}  // namespace chat
