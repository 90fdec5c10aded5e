#include "avatar/editor/EmotesView.h"

#include <algorithm>

#include "avatar/editor/ItemsList.h"
#include "avatar/frame/FadingRow.h"
#include "avatar/pages/slices.h"
#include "avatar/wardrobe/cardPicture.h"
#include "common/style/AppStyleProvider.h"
#include "engine/input/Input.h"
#include "widgets/pictures/LoadableImage.h"

namespace avatar {

using namespace vuxel;

namespace {
constexpr double SLOT = 48, GAP = 12;
}

void EmotesView::mapState(const kelta::State& store, Props& props) {
  if (const Shared<avatar::Avatar>& avatar = store[slices::Avatar]) props.emotes = avatar->emotes;
  props.slot = openEmoteSlot(store);
}

Element EmotesView::renderSlot(int number) {
  const bool isOpen = number == props.slot;
  const auto emote = props.emotes ? props.emotes->find(number) : Emotes::const_iterator();
  const bool isFilled = props.emotes && emote != props.emotes->end();
  const Color& ground = isOpen || isFilled ? theme().BackgroundUIDefault : theme().BackgroundUIContrast;
  const Color& line = isOpen ? theme().TextEmphasis : theme().TextDefault;
  const Element border = isOpen ? ImageLabel({Size = WHOLE, Image = "UniApp/9-slice/slot_stroke",
                                              SliceCenter = Rect(9, 9, 10, 10), ImageColor = line})
                                : ImageLabel({Size = WHOLE, Image = "UniApp/graphic/slot_dot", ImageColor = line});
  const Element content = isFilled ? make<widgets::LoadableImage>({.image = cardPicture(emote->second),
                                                                   .useShimmerAnimationWhileLoading = true,
                                                                   .attributes = {Size = SLOT - 4, At = HALF}})
                                   : TextLabel({textLook(font().SubHeader1, line), Text = std::to_string(number),
                                                Position = {0, 1}, Size = WHOLE});
  const auto open = [this, number] {
    dispatch(actions::OpenCategory{PageTable::Redesigned, props.place.category, number});
  };
  return ImageButton({Size = SLOT, Image = "UniApp/9-slice/slot_bg", SliceCenter = Rect(6, 6, 13, 13),
                      ImageColor = ground, Activated = open},
                     {{"Border", border}, {"Content", content}});
}

void EmotesView::press(const Input& input) {
  if (_tabs || input.kind != InputKind::Touch) return;
  _finger = input.id;
  _tabs = holdTabs(*this);
}

void EmotesView::release(const Input& input) {
  if (input.kind == InputKind::Touch && input.id == _finger) _tabs = nullptr;
}

Element EmotesView::render() {
  constexpr double EXTENT = EMOTE_SLOTS * (SLOT + GAP) + GAP;
  Children slots;
  for (int number = 1; number <= EMOTE_SLOTS; ++number) slots.push_back({std::to_string(number), renderSlot(number)});
  const Element row = Row({Size = {std::max(EXTENT, props.width), STRIP}, Gap = GAP, Padding = {GAP, 0},
                           HorizontalAlignment = Align::Center, VerticalAlignment = Align::Center},
                          std::move(slots));
  const Element strip = make<FadingRow>({.content = row,
                                         .height = STRIP,
                                         .ground = theme().BackgroundDefault,
                                         .left = GAP + (props.slot - 1) * (SLOT + GAP),
                                         .width = SLOT});
  return Frame({Size = WHOLE},
               {{"Strip", Frame({Size = {WHOLE, STRIP}, InputStart = [this](const Input& input) { press(input); },
                                 InputEnd = [this](const Input& input) { release(input); }},
                                {{"Slots", strip}})},
                {"Emotes", Frame({Position = {0, STRIP}, Size = {WHOLE, WHOLE - STRIP}, ClipsDescendants = true},
                                 {{"List", make<ItemsList>({.place = props.place, .width = props.width})}})}});
}

}  // namespace avatar
