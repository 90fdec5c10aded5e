#include <algorithm>

#include "app/frame/Pages.h"
#include "app/more/DevSubList.h"
#include "app/more/DevSubOverlays.h"
#include "app/more/MoreList.h"
#include "app/more/thunks.h"
#include "base/Text.h"
#include "common/account/slices.h"
#include "common/navigation/thunks.h"
#include "common/overlay/actions.h"
#include "common/style/AppStyleProvider.h"
#include "common/thumbnails/slices.h"
#include "packages/vuxel/Pointer.h"
#include "widgets/texts/NoResults.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double FADED = 0.5;  // a game to which the user is no longer subscribed

std::ptrdiff_t activeSubs(const DevSubGame& game) {
  return std::ranges::count(game.devSubs, toText(DevSubStatus::Active), &DevSub::status);
}

struct DevSubGameRowProps {
  DevSubGame game = {};
  bool hasDivider = true;
  Callback<void()> onActivated = {};
  bool operator==(const DevSubGameRowProps&) const = default;
};

class DevSubGameRow : public Component<DevSubGameRowProps> {
  Element render() override {
    constexpr double HEIGHT = 70, LEFT = 24, ICON = 44, GAP = 12, COUNTER = 20, RIGHT = 22;
    constexpr double TEXT = LEFT + ICON + GAP;
    const std::ptrdiff_t active = activeSubs(props.game);
    const auto shade = [active](const Color& color) { return active ? color : Color(color, FADED); };
    const auto line = [](Attributes look, std::string shown, Attributes place) {
      return TextLabel({look, Text = std::move(shown), TextXAlignment = Align::Start, TextEllipsis = true, place});
    };
    std::vector<std::string> names;
    for (const DevSub& devSub : props.game.devSubs) names.push_back(devSub.name);
    const Element texts = Frame({Size = {WHOLE - (TEXT + GAP + COUNTER + RIGHT), ICON}, At = {TEXT, HALF}},
                                {{"Name", line(fittingLook(font().Header2, shade(theme().TextEmphasis)),
                                               props.game.name, {Size = {WHOLE, 22}})},
                                 {"Subscriptions", line(textLook(font().Body, shade(theme().TextDefault)),
                                                        joined(names, ", "), {Size = {WHOLE, 17}, At = {0, WHOLE}})}});
    const Element count =
        TextLabel({textLook(font().Footer, theme().TextDefault), Text = std::to_string(active), Size = WHOLE});
    const Element divider =
        Frame({Position = {TEXT, WHOLE - 1}, Size = {WHOLE - TEXT, 1}, BackgroundColor = shade(theme().Divider)});
    return ImageButton(
        {_pointer.follow(), Size = {WHOLE, HEIGHT}, MaxSize = {375, HEIGHT},
         Activated = [this] { props.onActivated(); },
         BackgroundColor = _pointer.isPressed() ? theme().BackgroundOnPress : Color(Color(), 1)},
        {{"Icon", DevSubGameIcon(props.game.icon, {At = {LEFT, HALF}, ImageTransparency = active ? 0 : FADED})},
         {"Texts", texts},
         {"Counter", ImageLabel({Size = COUNTER, At = {WHOLE - RIGHT, HALF}, ImageColor = theme().UIDefault,
                                 Image = "UniApp/graphic/gr-counter-slot-32x32"},
                                {{"Count", active ? count : nothing}})},
         {"Divider", props.hasDivider ? divider : nothing}});
  }
  Pointer _pointer{*this};
};

struct DevSubsPageProps {
  UniverseId selectedGame = {};  // "": all
  // From the store.
  std::vector<DevSubGame> games = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool operator==(const DevSubsPageProps&) const = default;
};

// The games whose developers the user pays each month. Each leads to its subscriptions.
class DevSubsPage : public Component<DevSubsPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.status = store[slices::DevSubs].empty() ? thunks::DevSubs.GetFetchingStatus(store) : RetrievalStatus::Done;
    for (const auto& [id, devSub] : store[slices::DevSubs]) {
      if (!props.selectedGame.empty() && devSub.gameId != props.selectedGame) continue;
      auto game = std::ranges::find(props.games, devSub.gameId, &DevSubGame::id);
      if (game == props.games.end()) {
        game = props.games.insert(
            game, {.id = devSub.gameId, .name = devSub.gameName, .icon = iconOfGame(store, devSub.gameId)});
      }
      game->devSubs.push_back(devSub);
    }
    std::ranges::stable_partition(props.games, activeSubs);
  }

 private:
  Promise<Done> fetch() { return thunks::DevSubs(service<Session>()); }
  void didMount() override {
    if (props.selectedGame.empty() || props.status != RetrievalStatus::Done) run(fetch());
  }

  Element renderGames() {
    if (props.games.empty()) return widgets::NoResults();
    Children rows;
    for (const DevSubGame& game : props.games) {
      const auto open = [this, id = game.id] {
        dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::DevSubs, .detail = id});
      };
      rows.push_back({game.id, make<DevSubGameRow>(
                                   {.game = game, .hasDivider = &game != &props.games.back(), .onActivated = open})});
    }
    return Column({HorizontalAlignment = Align::Center}, std::move(rows));
  }

  Element renderList() {
    const auto openMenu = [this](const DevSub& devSub, Rect button) {
      DevSubMoreArguments arguments;
      arguments.devSub = devSub;
      arguments.anchor = button;
      dispatch(actions::SetCentralOverlay{OverlayType::DevSubMore, share(std::move(arguments))});
    };
    const bool isOneGame = !props.selectedGame.empty() && !props.games.empty();
    return isOneGame ? DevSubList(props.games.front(), openMenu) : renderGames();
  }

  Element render() override {
    return MorePageWithData({.dataStatus = props.status,
                             .renderOnLoaded = [this] { return renderList(); },
                             .onRetry = [this] { return fetch(); },
                             .debugName = "DevSubsPage"});
  }
};

const PageEntry DEV_SUBS(AppPage::DevSubs,
                         [](const PageInfo& page) { return make<DevSubsPage>({.selectedGame = page.detail}); });

}  // namespace

}  // namespace app
