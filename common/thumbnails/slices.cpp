#include "common/thumbnails/slices.h"

#include "common/thumbnails/actions.h"

const kelta::Slice<immo::Map<UniverseId, Shared<Thumbnail>>> slices::GameIcons{
    "GameIcons", {}, [](immo::Map<UniverseId, Shared<Thumbnail>> icons, const actions::SetGameIcons& action) {
      for (const auto& [id, icon] : action.gameIcons) icons = icons.set(id, icon);
      return icons;
    }};

const kelta::Slice<immo::Map<UniverseId, std::string>> slices::GameThumbnails{
    "GameThumbnails", {}, [](immo::Map<UniverseId, std::string> thumbnails, const actions::SetGameThumbnails& action) {
      for (const auto& [id, address] : action.thumbnails) thumbnails = thumbnails.set(id, address);
      return thumbnails;
    }};

std::string iconOfGame(const kelta::State& state, const UniverseId& id) {
  const Shared<Thumbnail> icon = state[slices::GameIcons].get(id);
  return icon && icon->url ? *icon->url : state[slices::GameThumbnails].get(id);
}
