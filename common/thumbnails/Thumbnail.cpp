/*
 * Reads thumbnail entries from JSON and judges their state. fromThumbnailData puts empty text
 * where an id or state can't be read, so isCompleteThumbnailData is the check that tells such an
 * entry apart.
 */
#include "common/thumbnails/Thumbnail.h"

#include "base/Json.h"
#include "common/configuration/Features.h"

Thumbnail Thumbnail::fromThumbnailData(const Json& entry, std::string size) {
  return {entry["targetId"].id().value_or(""), entry["state"].text().value_or(""), entry["imageUrl"].text(),
          std::move(size)};
}

bool Thumbnail::isCompleteThumbnailData(const Json& entry) {
  const bool hasPicture = entry["imageUrl"].isText() || (flags::UseNewThumbnailsAPI() && entry["imageUrl"].isNull());
  return entry["targetId"].isNumber() && entry["state"].isText() && hasPicture;
}

// "Error" is final only when both flags are on; without the first, the second has no effect.
bool Thumbnail::checkStateIsFinal(std::string_view state) {
  if (!flags::UseNewThumbnailsAPI()) return state == "Completed";
  if (flags::UniAppNewThumbnailFinalState()) return state != "Pending";
  return state == "Completed" || state == "Blocked";
}
