#include "avatar/classic/EmoteSlots.h"

#include "avatar/classic/CategoryMenu.h"
#include "avatar/pages/slices.h"
#include "avatar/pages/thunks.h"
#include "avatar/wardrobe/cardPicture.h"
#include "common/analytics/Analytics.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/pictures/LoadableImage.h"

namespace avatar {

using namespace vuxel;

void EmoteSlots::mapState(const kelta::State& store, Props& props) {
  if (const Shared<avatar::Avatar> avatar = store[slices::Avatar]) props.emotes = avatar->emotes;
  props.selected = openEmoteSlot(store);
}

Element EmoteSlots::render() {
  constexpr double SLOT = 30;
  const auto place = placeOf(PageTable::Classic, AssetType::Emote);
  const auto round = [](double size) {  // smaller where eight have too little room
    return Attributes{Size = WHOLE, MaxSize = {size, size}, AspectRatio = 1.0, At = HALF};
  };
  Children slots;
  for (int slot = 1; slot <= EMOTE_SLOTS; ++slot) {
    const auto emote = props.emotes ? props.emotes->find(slot) : Emotes::const_iterator();
    const bool isFilled = props.emotes && emote != props.emotes->end();
    const bool isSelected = slot == props.selected;
    const Element content =
        isFilled
            ? make<widgets::LoadableImage>(
                  {.image = cardPicture(emote->second), .attributes = {Size = WHOLE - 8, At = HALF}})
            : TextLabel({textLook(font().CaptionHeader, theme().TextMuted), Text = std::to_string(slot), Size = WHOLE});
    const auto open = [this, slot, place] {
      if (place)
        dispatch(thunks::OpenCategory, service<Analytics>().EventStream, PageTable::Classic,
                 PagePlace{place->category, slot});
    };
    slots.push_back(
        {std::to_string(slot),
         ImageButton({Size = {0.125 * WHOLE, WHOLE}, PressTint = false, Activated = open},
                     {{"Ground", ImageLabel({round(SLOT), Image = "AE/Graphic/gr-nav-selected",
                                             ImageColor = theme().BackgroundUIDefault},
                                            {{"Content", content}})},
                      {"Ring", isSelected ? ImageLabel({round(SLOT + 4), Image = "AE/Graphic/gr-nav-selector",
                                                        ImageColor = theme().TextEmphasis})
                                          : nothing}})});
  }
  return Row({Size = WHOLE, Padding = {CategoryMenu::END, 0, 4, 0}}, std::move(slots));
}

}  // namespace avatar
