#include "shell/home/SortGrid.h"

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "packages/gamepad/Section.h"
#include "packages/gamepad/Selected.h"
#include "shell/awards/slices.h"
#include "shell/elements/MoreButton.h"
#include "shell/elements/Tile.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/look/Look.h"
#include "shell/panels/messages.h"
#include "shell/pictures/Picture.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

constexpr double TOP = 52;  // a title stands above the tiles

std::vector<Rect> placesOf(GridLook look) {
  if (look == GridLook::Column) return {{0, 0, 378, 378}, {0, 388, 184, 572}, {194, 388, 378, 572}};
  const bool isSix = look == GridLook::Six;
  const Vector2 tile = isSix ? Vector2{276, 276} : Vector2{300, 280};  // they end where a column does
  const Vector2 gap = isSix ? Vector2{15, 20} : Vector2{12, 12};
  std::vector<Rect> places;
  for (int i = 0, columns = isSix ? 3 : 4; i < 2 * columns; ++i) {
    const Vector2 corner{i % columns * (tile.x + gap.x), i / columns * (tile.y + gap.y)};
    places.emplace_back(corner, corner + tile);
  }
  return places;
}

struct GameProps {
  GameSortEntry game = {};
  std::string name = {};  // from the store, like its picture
  PictureId picture = {};
  bool operator==(const GameProps&) const = default;
};

class Game : public Component<GameProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    if (const Shared<Place> place = store[slices::Places].get(props.game.placeId)) {
      props.name = place->name;
      props.picture = place->icon();
    }
  }

 private:
  Element render() override {
    return make<Tile>({.caption = props.name,
                       .onPress = [this] { thunks::OpenGame(service<Session>(), props.game); },
                       .children = {{"Picture", make<Picture>({.picture = props.picture})}}});
  }
};

// Lies over games. It tells what unlocks them as soon as the gamepad is on it.
class Lock : public Component<NoState> {
  Element render() override {
    const Element icon = ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/LockIcon.png", Size = {116, 140},
                                     Position = {HALF - 58, HALF - 160}});
    const Element why =
        TextLabel({look(type::BUTTON, colors::TEXT), Text = text("Shell.UnlockGamesPhrase"), TextWrap = true,
                   TextYAlignment = Align::Start, Position = {0.1 * WHOLE, HALF + 8}, Size = {0.8 * WHOLE, HALF - 8}});
    return ImageButton(
        {Size = WHOLE, PressTint = false, selectable(), BackgroundColor = colors::SHADE, _selected.follow()},
        {{"Icon", _selected ? icon : nothing}, {"Why", _selected ? why : nothing}});
  }

  gamepad::Selected _selected{*this};
};

}  // namespace

void SortGrid::mapState(const kelta::State& store, Props& props) {
  props.sort = store[slices::Sorts].shownOf(props.kind);
  props.isLocked = props.isLocked && !allGamesUnlocked(store);
}

double SortGrid::widthOf(GridLook look) { return placesOf(look).back().max.x; }

void SortGrid::openAll(SortKind kind) const {
  dispatch(actions::OpenScreen{{.screen = Screen::GameGenre, .words = std::string(toText(kind))}});
}

Element SortGrid::tile(std::size_t place) {
  if (!props.sort) return Frame({Size = WHOLE, BackgroundColor = colors::TILE});
  if (place < props.sort->entries.size()) return make<Game>({.game = props.sort->entries[place]});
  const auto findMore = [this] {
    if (props.kind != SortKind::MyGames) return openAll(SortKind::Featured);
    (void)tell(service<kelta::Store>(), messages::PLAY_MORE_GAMES);  // these are made elsewhere
  };
  return make<Tile>({.caption = text("Shell.MoreGamesPhrase"),
                     .color = colors::BUTTON,
                     .onPress = findMore,
                     .children = {{"Plus", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/GamePlusIcon.png",
                                                       Size = 102, At = HALF})}}});
}

Element SortGrid::render() {
  const std::vector<Rect> places = placesOf(props.look);
  Children tiles;
  for (std::size_t i = 0; i < places.size(); ++i) {
    const Vector2 size = places[i].size();
    tiles.push_back(
        {std::to_string(i),
         Frame({Position = {places[i].min.x, TOP + places[i].min.y}, Size = {size.x, size.y}}, {{"Tile", tile(i)}})});
  }
  const double bottom = TOP + places.back().max.y, width = widthOf(props.look);
  const bool hasMore = !props.isLocked && props.sort && props.sort->entries.size() > places.size();
  return Frame(
      {Position = {props.left, 0}, Size = {width, bottom + 62}},
      {{"Title", TextLabel({fittingLook(type::CAPTION, colors::TEXT), Text = homeTitleOf(props.kind, props.sort),
                            TextXAlignment = Align::Start, Position = {0, 4}, Size = {WHOLE, 40}})},
       {"Tiles", props.isLocked ? make<gamepad::Section>({.isFocused = false, .children = std::move(tiles)})
                                : Fragment(std::move(tiles))},
       {"Lock", props.isLocked ? Frame({Position = {0, TOP}, Size = {WHOLE, bottom - TOP}}, {{"Cover", make<Lock>({})}})
                               : nothing},
       {"More", hasMore ? make<MoreButton>(
                              {.onPress = [this] { openAll(props.kind); }, .attributes = {Position = {0, bottom + 12}}})
                        : nothing}});
}

}  // namespace shell
