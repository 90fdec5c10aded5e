#include "common/thumbnails/Thumbnail.h"

#include "base/Json.h"
#include "common/configuration/Experiments.h"
#include "common/configuration/Settings.h"

Thumbnail Thumbnail::fromThumbnailData(const Json& entry, std::string size) {
  return {entry["targetId"].id().value_or(""), entry["state"].text().value_or(""), entry["imageUrl"].text(),
          std::move(size)};
}

bool Thumbnail::isCompleteThumbnailData(const Json& entry) {
  const bool hasPicture = entry["imageUrl"].isText() || (UseNewThumbnailsAPI() && entry["imageUrl"].isNull());
  return entry["targetId"].isNumber() && entry["state"].isText() && hasPicture;
}

bool Thumbnail::checkStateIsFinal(std::string_view state) {
  if (!UseNewThumbnailsAPI()) return state == "Completed";
  if (settings::flagAtStart("UniAppNewThumbnailFinalState")) return state != "Pending";
  return state == "Completed" || state == "Blocked";
}
