#include "common/http/RetryPause.h"
#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "packages/gamepad/Section.h"
#include "packages/vello/Animated.h"
#include "shell/awards/slices.h"
#include "shell/elements/Spinner.h"
#include "shell/elements/noConnection.h"
#include "shell/elements/plate.h"
#include "shell/games/SearchHint.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/games_pane/GamePreview.h"
#include "shell/games_pane/GameRow.h"
#include "shell/screens/PaneRegistration.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

namespace {

struct Row {
  Shared<PlaceSort> sort;
  bool isLoading = false;
  bool operator==(const Row&) const = default;
};

struct GamesPaneProps {
  PaneProps pane = {};
  // From the store:
  std::vector<Row> rows = {};                 // without those that have no games
  bool isLoading = false, hasFailed = false;  // while there are no rows
  bool isUnlocked = false;
  bool isHubOnTop = false;
  bool operator==(const GamesPaneProps&) const = default;
};

struct GamesPaneState {
  bool isInside = false;  // the gamepad is in the rows, or will come back to them
  SortKind row = SortKind::MyRecent;
  int game = 0;  // of the row
  bool operator==(const GamesPaneState&) const = default;
};

// Whoever has not played much yet finds the lists locked that the site puts together, but for the featured games.
bool isLockable(SortKind kind) { return kind != SortKind::Featured && kind != SortKind::MyGames; }

// The site's lists of games, one below the other. The row that the gamepad is in comes first, and what is known of the
// game stands over it.
class GamesPane : public Component<GamesPaneProps, GamesPaneState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { follow(); }
  void didUpdate(const Props& previous, const GamesPaneState&) override {
    follow();
    if (props.pane.isSeen && !previous.pane.isSeen) tryAgainNow();
  }
  Element render() override;
  Element rows();
  Element frame(bool isLocked);

  void follow();
  int selectedRow() const;
  bool isLocked(const Row& row) const { return !props.isUnlocked && isLockable(row.sort->kind); }

  const Callback<void(SortKind, int)> _select = [this](SortKind row, int game) {
    setState([&](GamesPaneState& now) { now.row = row, now.game = game; });
  };
  const ObjectRef _front = ObjectRef::slot();
  vello::Animated _entered{motions::DOCK}, _way{motions::LIST};
};

void GamesPane::mapState(const kelta::State& store, Props& props) {
  const Sorts sorts = store[slices::Sorts];
  props.isLoading = !sorts.shown && thunks::FetchSorts.GetFetchingStatus(store) != RetrievalStatus::Failed;
  props.hasFailed =
      std::ranges::none_of(sorts.shown.value_or(SortList()), [](const auto& sort) { return sort->rows > 0; });
  props.rows.clear();
  for (const Shared<PlaceSort>& sort : sorts.shown.value_or(SortList())) {
    const bool isLoading = isComing(*sort);
    if (isLoading || !sort->entries.empty()) props.rows.push_back({sort, isLoading});
  }
  props.isUnlocked = allGamesUnlocked(store);
  const OpenScreens screens = store[slices::Screens];
  props.isHubOnTop = !screens.empty() && screens.front().route->screen == Screen::Hub;
}

// Behind another screen the rows stay as they are. On the way to the tabs they go back to the first.
void GamesPane::follow() {
  if (props.pane.isFocused) {
    setState(&GamesPaneState::isInside, true);
  } else if (props.isHubOnTop || !props.pane.isSelected) {
    setState([&](GamesPaneState& now) {
      now.isInside = false;
      if (!props.rows.empty()) now.row = props.rows.front().sort->kind;
    });
  }
}

int GamesPane::selectedRow() const {
  const auto row = std::ranges::find(props.rows, state.row, [](const Row& one) { return one.sort->kind; });
  return row == props.rows.end() ? 0 : static_cast<int>(row - props.rows.begin());
}

Element GamesPane::rows() {
  constexpr double GONE = 4;  // before it has reached what stands over the rows
  const int selected = selectedRow();
  Children rows;
  for (int i = 0; i < static_cast<int>(props.rows.size()); ++i) {
    const Row& row = props.rows.at(static_cast<std::size_t>(i));
    const double transparency = !state.isInside || i == selected ? 0 : i < selected ? GONE : 0.5;
    rows.push_back({std::string(toText(row.sort->kind)), make<GameRow>({.sort = row.sort,
                                                                        .isLoading = row.isLoading,
                                                                        .isLocked = isLocked(row),
                                                                        .isSelected = state.isInside && i == selected,
                                                                        .transparency = transparency,
                                                                        .front = i == selected ? _front : ObjectRef(),
                                                                        .onSelect = _select})});
  }
  return Frame({Size = WHOLE, Layout = Arrange::List,
                Position = _way.to(selected).map([](double way) { return Length2(0, -way * GameRow::HEIGHT); })},
               std::move(rows));
}

// It stays where it is, and the games come to it.
Element GamesPane::frame(bool isLocked) {
  const Length2 size = isLocked ? Length2(WHOLE, GameRow::TILE) : Length2(GameRow::TILE, GameRow::TILE);
  const Attributes panel = {BackgroundColor = Color(rgb(25, 25, 25), 0.2)};
  return Frame(
      {Position = {0, GameRow::TILE_TOP}, Size = size},
      {{"Locked", isLocked
                      ? Frame({panel, Size = WHOLE},
                              {{"Lock", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/LockIcon.png",
                                                    At = {50, HALF}, Size = {116, 140}})},
                               {"Why", TextLabel({look(type::BUTTON, colors::TEXT), TextWrap = true,
                                                  TextXAlignment = Align::Start, Text = text("Shell.UnlockGamesPhrase"),
                                                  Position = {212, 0}, Size = {WHOLE - 260, WHOLE}})}})
                      : nothing},
       {"Frame", ImageLabel({selectionFrame()})}});
}

Element GamesPane::render() {
  constexpr double REST = 14;  // under the tabs
  constexpr double WAY = 166;  // down, where the tabs make room for the game
  if (props.rows.empty()) {
    if (props.hasFailed && !props.isLoading) return Frame({Size = {WHOLE, 600}}, {{"Why", noConnection()}});
    const Element why = props.isLoading ? make<Spinner>({})
                                        : TextLabel({look(type::TEXT, colors::TEXT), TextWrap = true, At = HALF,
                                                     Size = {1000, WHOLE}, Text = text("Shell.NoGamesPhrase")});
    return ImageButton({Size = {WHOLE, 600}, selectableByLook(), PressTint = false}, {{"Why", why}});
  }
  const Row& row = props.rows.at(static_cast<std::size_t>(selectedRow()));
  const auto& games = row.sort->entries;
  const auto game = static_cast<std::size_t>(isLocked(row) ? 0 : state.game);
  const GameSortEntry shown = game < games.size() ? games[game] : GameSortEntry();
  return make<gamepad::Section>(
      {.isFocused = props.pane.isFocused,
       .start = _front,
       .forgets = true,
       .children = {
           {"Preview", Frame({Position = {0, -204}},
                             {{"Game", make<GamePreview>(
                                           {.game = shown, .isLocked = isLocked(row), .isShown = state.isInside})}})},
           {"Rows", Frame({Size = WHOLE, Position = _entered.to(state.isInside ? 1 : 0).map([](double way) {
                             return Length2(0, REST + way * WAY);
                           })},
                          {{"Lists", rows()}, {"Selection", state.isInside ? frame(isLocked(row)) : nothing}})},
           {"Shade", Frame({Position = {-TITLE_SAFE.min.x - BEYOND.x, 550},
                            Size = {SCREEN_SIZE.x + 2 * BEYOND.x, 277 + BEYOND.y}, BackgroundColor = rgb(0, 0, 0),
                            BackgroundFade = Fade{1, 0.2}})}}});  // under the hint
}

struct GamesHintProps {
  bool isUnlocked = false;  // from the store
  bool operator==(const GamesHintProps&) const = default;
};

class GamesHint : public Component<GamesHintProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.isUnlocked = allGamesUnlocked(store); }

 private:
  Element render() override {
    const auto search = [this](const std::string& words) {
      dispatch(actions::OpenScreen{{.screen = Screen::GameSearch, .words = words}});
    };
    if (!props.isUnlocked) return nothing;
    return ImageLabel({plate(colors::GROUND), ImageTransparency = 0.1, Padding = {20, 0}, FitContent = Axis::XY,
                       At = {WHOLE + 20, WHOLE}},  // games may lie below
                      {{"Hint", make<SearchHint>({.onSearch = search})}});
  }
};

const PaneRegistration GAMES{HubTab::Games,
                             {.make = [](const PaneProps& props) { return make<GamesPane>({.pane = props}); },
                              .reportName = "GamesPane",
                              .hint = [] { return make<GamesHint>({}); },
                              .hidesTabs = true}};

}  // namespace

}  // namespace shell
