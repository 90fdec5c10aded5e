#include "widgets/menus/FramePopOut.h"

#include <algorithm>
#include <cmath>

#include "common/style/AppStyleProvider.h"
#include "widgets/menus/MenuSizes.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr double SCREEN_MARGIN = 10;
constexpr double ICON_POINTER_HEIGHT = 6, ICON_POINTER_WIDTH = 12;
constexpr double WIDTH = DEFAULT_WIDE_CONTEXTUAL_MENU__WIDTH;
constexpr double CLOSED_SHARE = 0.1;  // of its height, from which an animated one unfolds

struct Place {
  Vector2 box;  // its upper left corner
  Vector2 tip;
  Direction pointsTo = Direction::Up;
  double opensFrom = 0;  // where its upper edge is while it is almost closed
};

double keptInside(double start, double size, double room) {
  return std::max(std::min(start, room - SCREEN_MARGIN - size), SCREEN_MARGIN);
}

Place findPosition(const Rect& anchor, Vector2 room, double height) {
  const Vector2 middle = (anchor.min + anchor.max) * 0.5;
  const bool isBelow = middle.y < room.y / 2;
  const double free = isBelow ? room.y - anchor.max.y : anchor.min.y;
  const double least = CLOSED_SHARE * height;
  if (height + ICON_POINTER_HEIGHT + SCREEN_MARGIN > free) {
    const bool isRight = middle.x <= room.x / 2;
    const double x = isRight ? anchor.max.x + ICON_POINTER_HEIGHT : anchor.min.x - ICON_POINTER_HEIGHT - WIDTH;
    const Vector2 box = {keptInside(x, WIDTH, room.x), keptInside(middle.y - height / 2, height, room.y)};
    return {.box = box,
            .tip = {isRight ? box.x - ICON_POINTER_HEIGHT : box.x + WIDTH, middle.y - ICON_POINTER_WIDTH / 2},
            .pointsTo = isRight ? Direction::Left : Direction::Right,
            .opensFrom = middle.y - least / 2};
  }
  const double x = keptInside(middle.x - WIDTH / 2, WIDTH, room.x), tip = middle.x - ICON_POINTER_WIDTH / 2;
  if (isBelow) {
    const double y = anchor.max.y + ICON_POINTER_HEIGHT;
    return {.box = {x, y}, .tip = {tip, anchor.max.y}, .pointsTo = Direction::Up, .opensFrom = y};
  }
  const double end = anchor.min.y - ICON_POINTER_HEIGHT;
  return {.box = {x, end - height}, .tip = {tip, end}, .pointsTo = Direction::Down, .opensFrom = end - least};
}

const char* tipImage(Direction pointsTo) {
  switch (pointsTo) {
    case Direction::Up: return "UniApp/dropdown/gr-tip-up";
    case Direction::Down: return "UniApp/dropdown/gr-tip-down";
    case Direction::Left: return "UniApp/dropdown/gr-tip-left";
    case Direction::Right: return "UniApp/dropdown/gr-tip-right";
  }
  return "";
}

}  // namespace

void FramePopOut::close() { props.isAnimated ? _unfolding.close() : props.onCancel(); }

Element FramePopOut::render() {
  constexpr double OVERLAP = 1;  // of tip and box
  const double height = state.contentHeight;
  const Place place = findPosition(props.anchor, state.room, height);
  const bool isUpright = place.pointsTo == Direction::Up || place.pointsTo == Direction::Down;
  const Vector2 tip =
      isUpright ? Vector2{ICON_POINTER_WIDTH, ICON_POINTER_HEIGHT} : Vector2{ICON_POINTER_HEIGHT, ICON_POINTER_WIDTH};
  const Binding<double> way = props.isAnimated ? _unfolding.way : Binding(1.0);
  const auto position =
      way.map([place](double open) { return Length2(place.box.x, std::lerp(place.opensFrom, place.box.y, open)); });
  const auto size =
      way.map([height](double open) { return Length2(WIDTH, height * std::lerp(CLOSED_SHARE, 1, open)); });

  const auto takeHeight = [this](Object& content) {
    setState(&FramePopOutState::contentHeight, content.get(SizeOnScreen).y);
  };
  const auto takeRoom = [this](Object& all) { setState(&FramePopOutState::room, all.get(SizeOnScreen)); };
  return ImageButton(
      {Size = WHOLE, PressTint = false, changed(SizeOnScreen) = takeRoom, Activated = [this] { close(); }},
      {{"Tip", ImageLabel({Position = {place.tip.x - OVERLAP, place.tip.y - OVERLAP},
                           Size = {tip.x + 2 * OVERLAP, tip.y + 2 * OVERLAP}, Image = tipImage(place.pointsTo),
                           ImageColor = theme().BackgroundUIDefault})},
       {"Box", Frame({Position = position, Size = size, ClipsDescendants = true, Active = true,
                      BackgroundColor = theme().BackgroundUIDefault},
                     {{"Content", Column({changed(SizeOnScreen) = takeHeight}, {{"Menu", props.content}})}})},
       {"Guard", _unfolding.guard()}});
}

}  // namespace widgets
