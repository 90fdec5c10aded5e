#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "base/Shared.h"
#include "common/Ids.h"

class Json;

// One picture of the thumbnails service, which draws them when asked: `state` tells whether it is there.
struct Thumbnail {
  UniverseId universeId = {};
  std::string state = {};  // "Completed", "Pending", "Blocked", "Error" ...
  std::optional<std::string> url = {};
  std::string size = {};  // "150x150"
  bool operator==(const Thumbnail&) const = default;

  static Thumbnail fromThumbnailData(const Json& entry, std::string size);
  static bool isCompleteThumbnailData(const Json& entry);
  static bool checkStateIsFinal(std::string_view state);  // asking again would change nothing
};

using ThumbnailMap = std::map<UniverseId, Shared<Thumbnail>>;
