#include "shell/games/CarouselScreen.h"

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/input/Selection.h"
#include "shell/elements/ShellButton.h"
#include "shell/elements/Spinner.h"
#include "shell/elements/noConnection.h"
#include "shell/games/FavoriteButton.h"
#include "shell/games/GameCarousel.h"
#include "shell/games/GameSummary.h"
#include "shell/games/slices.h"
#include "shell/games/startGame.h"
#include "shell/games/thunks.h"
#include "shell/look/Look.h"
#include "shell/look/sounds.h"
#include "shell/screens/TitledScreen.h"

namespace shell {

using namespace vuxel;

namespace {

constexpr double TILE = 300, FRONT_TILE = 450, GAP = 18, TOP = 240;

}  // namespace

void CarouselScreen::mapState(const kelta::State& store, Props& props) {
  props.games = store[slices::Sorts].numbered(props.sort);
}

void CarouselScreen::willUpdate(const Props& next) {
  if (next.games == props.games) return;
  const bool isSame = state.games && next.games && state.games->number == next.games->number;
  if (!isSame) return setState([&](CarouselScreenState& now) { now = {.games = next.games}; });
  PlaceSort games = *next.games;
  games.entries = state.games->entries;
  addNew(games.entries, next.games->entries);
  setState(&CarouselScreenState::games, share(std::move(games)));
}

void CarouselScreen::didUpdate(const Props& previous, const CarouselScreenState&) {
  if (props.sort != previous.sort) load();
}

void CarouselScreen::load() {
  if (props.games && props.games->rows == 0) thunks::fetchFirstGames(service<Session>(), props.sort);
}

void CarouselScreen::jump(int games) {
  const ObjectRef selected = engine::current().selection().get();
  if (!selected || !_carousel || !selected->isInside(*_carousel)) return;
  const int last = static_cast<int>(state.games->entries.size()) - 1;
  setState(&CarouselScreenState::front, std::clamp(state.front + games, 0, std::max(last, 0)));
}

Children CarouselScreen::content() {
  if (!state.games || state.games->entries.empty()) {
    const Attributes place = {Position = {0, TOP}, Size = {WHOLE, FRONT_TILE}};
    if (state.games && state.games->hasFailed) return {{"Failed", Frame({place}, {{"Why", noConnection()}})}};
    const Element why = state.games && isComing(*state.games)
                            ? make<Spinner>({})
                            : TextLabel({look(type::TEXT, colors::TEXT), TextWrap = true,
                                         Text = text("Shell.NoGamesPhrase"), Size = WHOLE});
    return {{"Empty", ImageButton({place, selectableByLook()}, {{"Why", why}})}};
  }
  const auto& games = state.games->entries;
  const GameSortEntry game = games.at(std::min(static_cast<std::size_t>(state.front), games.size() - 1));
  return {
      {"Games",
       Frame({Position = {0, TOP}, Size = {WHOLE, FRONT_TILE}, Ref = _carousel},
             {{"Carousel", make<GameCarousel>(
                               {.sort = state.games,
                                .tile = TILE,
                                .frontTile = FRONT_TILE,
                                .gap = GAP,
                                .start = state.front,
                                .selected = _front,
                                .onSelect = [this](int index) { setState(&CarouselScreenState::front, index); }})}})},
      {"Summary", make<GameSummary>({.placeId = game.placeId,
                                     .attributes = {Position = {0, TOP + FRONT_TILE + 12}, Size = {1000, 216}}})},
      {"Buttons",
       Frame({At = {0, WHOLE}, Size = {WHOLE, 72}, Layout = Arrange::List, FillDirection = Axis::X, Gap = 10},
             {{"Play", make<ShellButton>({.text = text("Shell.PlayWord"),
                                          .size = {228, 72},
                                          .onPress =
                                              [this, placeId = game.placeId] {
                                                play(Sound::ButtonPress);
                                                startGame(service<Session>(), placeId);
                                              },
                                          .isPlay = true,
                                          .attributes = {Ref = _play, SelectLeft = _play}})},
              {"Favorite", make<FavoriteButton>({.placeId = game.placeId,
                                                 .attributes = {Ref = _favorite, SelectRight = _favorite}})}})}};
}

Element CarouselScreen::render() {
  constexpr int IN_SIGHT = 5;
  Children children = content();
  children.insert(children.end(), props.children.begin(), props.children.end());
  return make<TitledScreen>(
      {.title = props.title,
       .isOnTop = props.isOnTop,
       .keys = {{KeyCode::ButtonL1, [this] { jump(-IN_SIGHT); }}, {KeyCode::ButtonR1, [this] { jump(IN_SIGHT); }}},
       .start = _front,
       .children = std::move(children)});
}

}  // namespace shell
