#include "shell/packages/OutfitTile.h"

#include "shell/elements/Tile.h"
#include "shell/pictures/Picture.h"

namespace shell {

using namespace vuxel;

void OutfitTile::mapState(const kelta::State& store, Props& props) {
  props.isWorn = store[slices::SavedOutfits].worn == props.outfit.id;
  props.isBusy = thunks::WearOutfit.GetFetchingStatus(store, props.outfit.id) == RetrievalStatus::Fetching;
}

Element OutfitTile::render() {
  const auto wear = [this] {
    if (!props.isBusy) (void)thunks::WearOutfit(service<Session>(), props.outfit.id);
  };
  return make<Tile>(
      {.caption = props.outfit.name,
       .color = colors::OWNED_TILE,
       .onPress = wear,
       .children = {
           {"Picture", make<Picture>({.picture = {PictureKind::Outfit, props.outfit.id}, .hasSpinner = false})},
           {"Worn", props.isWorn
                        ? ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/EquippedOverlay.png", Size = WHOLE})
                        : nothing}}});
}

}  // namespace shell
