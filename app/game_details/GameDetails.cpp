#include "app/game_details/GameDetails.h"

#include <algorithm>

#include "app/frame/Pages.h"
#include "app/game_details/ActionBar.h"
#include "app/game_details/GameHeader.h"
#include "app/game_details/GameInfoList.h"
#include "app/game_details/GameMedia.h"
#include "app/game_details/GamePlaysAndRatings.h"
#include "app/game_details/RecommendedGameCarousel.h"
#include "app/game_details/SocialMediaGroup.h"
#include "app/game_details/thunks.h"
#include "common/configuration/PolicyProvider.h"
#include "common/games/GameDetailArguments.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"
#include "widgets/loading/LoadingSkeleton.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double MAXIMUM_CONTAINER_WIDTH = 640;
constexpr double BOTTOM_PADDING = 20;

const PageEntry ENTRY(AppPage::GameDetail, [](const PageInfo& page) {
  const auto given = as<GameDetailArguments>(page.extraProps);
  const GameDetailArguments arguments = given ? *given : GameDetailArguments();
  return InTheme("dark", make<GameDetails>({.universeId = UniverseId(page.detail),
                                            .onClose = arguments.onClose,
                                            .referralSource = arguments.referralSource}));
});

}  // namespace

void GameDetailsSections::mapState(const kelta::State& store, Props& props) {
  props.game = store[slices::GameDetails].get(props.universeId);
}

Element GameDetailsSections::render() {
  constexpr double GAP = 30;
  const UniverseId& id = props.universeId;
  const double inner = props.width - 2 * props.margin;
  const Attributes within = {Padding = {props.margin, 0}};
  const std::string description = props.game ? props.game->description : "";
  const Element words = TextLabel({textLook(font().Body, theme().TextDefault), Text = description, TextWrap = true,
                                   TextXAlignment = Align::Start, Size = {WHOLE, 0}, FitContent = Axis::Y, within});
  const auto inside = [&](Element section) { return Column(within, {{"Section", std::move(section)}}); };
  return Column(
      {Gap = GAP, LayoutOrder = 1},
      {{"Header", make<GameHeader>({.universeId = id, .attributes = within})},
       {"Media", inside(make<GameMediaAccordionView>({.universeId = id, .width = inner}))},
       {"Description", description.empty() ? nothing : words},
       {"Plays", policy().getGamePlaysAndRatings()
                     ? inside(make<GamePlaysAndRatings>({.universeId = id, .width = inner}))
                     : nothing},
       {"Info", policy().getGameInfoList() ? make<GameInfoList>({.universeId = id, .margin = props.margin}) : nothing},
       {"Social",
        policy().getSocialLinks() ? make<SocialMediaGroup>({.universeId = id, .attributes = within}) : nothing},
       {"Recommended",
        policy().getRecommendedGames()
            ? make<RecommendedGameCarousel>({.universeId = id, .width = props.width, .margin = props.margin})
            : nothing}});
}

void GameDetails::mapState(const kelta::State& store, Props& props) {
  const engine::Insets& inset = store[slices::GlobalGuiInset];
  props.status = store[slices::GameDetailsPageDataStatus].get(props.universeId);
  props.topBarHeight = store[slices::TopBar].topBarHeight;
  props.statusBarHeight = store[slices::TopBar].statusBarHeight;
  props.width = std::clamp(store[slices::ScreenSize].x - inset.left - inset.right, 0.0, MAXIMUM_CONTAINER_WIDTH);
  props.isFirst = std::ranges::count(*currentRoute(store), AppPage::GameDetail, &PageInfo::name) <= 1;
}

Promise<Done> GameDetails::fetch() {
  return dispatch(thunks::FetchGameDetailsPageData, service<Networking>(), props.universeId);
}

void GameDetails::leave() {
  const bool isAndroid = engine::current().host().device.kind == engine::Platform::Android;
  isAndroid ? dispatch(thunks::NavigateBackUp) : dispatch(thunks::NavigateBack);
}

Element GameDetails::render() {
  const auto skeleton = [this] {
    return widgets::LoadingSkeleton({{HALF, 35}, {0.25 * WHOLE, 24}, {WHOLE, 200}, {WHOLE, 24}, {0.6 * WHOLE, 24}},
                                    {Size = WHOLE, Gap = 15, Padding = {margin(), 20}});
  };
  const Element content =
      make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                          .renderOnLoaded = [this] { return renderSections(); },
                                          .renderOnLoading = skeleton,
                                          .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                          .onRetry = [this] { return fetch(); },
                                          .debugName = "GameDetails-" + props.universeId});
  const Element card = Frame(
      {Size = {props.width, WHOLE}, At = {HALF, 0}, ClipsDescendants = true},
      {{"Content",
        Frame({Position = {0, props.topBarHeight}, Size = {WHOLE, WHOLE - props.topBarHeight}}, {{"Loaded", content}})},
       {"TopBar", renderTopBar()},
       {"ActionBar", make<ActionBar>({.universeId = props.universeId,
                                      .margin = margin(),
                                      .bottomPadding = BOTTOM_PADDING,
                                      .referralSource = props.referralSource})}});
  return make<widgets::FullscreenPageWithSafeArea>(
      {.background = theme().BackgroundDefault, .children = {{"Card", card}}});
}

Element GameDetails::renderTopBar() {
  constexpr double BUTTON = 36, MARGIN = 15;
  const char* const icon = props.isFirst ? "UniApp/icons/navigation/close" : "UniApp/icons/navigation/pushBack";
  return Frame({Size = {WHOLE, props.topBarHeight}, Padding = {0, props.statusBarHeight, 0, 0}},
               {{"Back", ImageButton({Size = BUTTON, At = {MARGIN, HALF}, Image = icon,
                                      ImageColor = theme().SystemPrimaryDefault, Activated = [this] { leave(); }})}});
}

Element GameDetails::renderSections() {
  const Element sections =
      make<GameDetailsSections>({.universeId = props.universeId, .width = props.width, .margin = margin()});
  return make<widgets::ScrollingFrameWithExternalScrollBar>(
      {.attributes = {Size = WHOLE, Padding = {0, 20, 0, ActionBar::height(BOTTOM_PADDING)}},
       .children = {{"Sections", sections}}});
}

}  // namespace app
