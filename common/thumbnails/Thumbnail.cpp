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

const kelta::Slice<immo::Map<std::string, Shared<Thumbnail>>> slices::GameIcons{
    "GameIcons", {}, [](immo::Map<std::string, Shared<Thumbnail>> icons, const actions::SetGameIcons& action) {
      for (const auto& [id, icon] : action.gameIcons) icons = icons.set(id, icon);
      return icons;
    }};

const kelta::Slice<immo::Map<std::string, std::string>> slices::GameThumbnails{
    "GameThumbnails", {}, [](immo::Map<std::string, std::string> thumbnails, const actions::SetGameThumbnails& action) {
      for (const auto& [id, address] : action.thumbnails) thumbnails = thumbnails.set(id, address);
      return thumbnails;
    }};
