#include "app/game_details/GameDetails.h"

#include <algorithm>

#include "app/frame/Pages.h"
#include "app/game_details/ActionBar.h"
#include "app/game_details/AmbientImages.h"
#include "app/game_details/GameDetailsPeekView.h"
#include "app/game_details/GameDetailsTopBar.h"
#include "app/game_details/GameHeader.h"
#include "app/game_details/GameInfoList.h"
#include "app/game_details/GameMedia.h"
#include "app/game_details/GamePlaysAndRatings.h"
#include "app/game_details/RecommendedGameCarousel.h"
#include "app/game_details/SocialMediaGroup.h"
#include "app/game_details/thunks.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/games/GameDetailArguments.h"
#include "common/games/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"
#include "widgets/loading/EmptyStatePage.h"
#include "widgets/loading/LoadingSkeleton.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/pictures/FadeInImageLabel.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double BOTTOM_PADDING = 20;

Length besideGameDetails(double width) { return HALF - width / 2; }

struct GameDetailsSelectorProps {
  UniverseId universeId = {};
  Shared<GameDetailArguments> arguments = {};
  FormFactor formFactor = FormFactor::UNKNOWN;  // from the store
  bool operator==(const GameDetailsSelectorProps&) const = default;
};

// A game's page, or a sheet on phones while that is tried out.
class GameDetailsSelector : public Component<GameDetailsSelectorProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.formFactor = store[slices::FormFactor]; }

 private:
  Element render() override {
    const GameDetailArguments given = props.arguments ? *props.arguments : GameDetailArguments();
    if (props.formFactor == FormFactor::COMPACT && flags::UseGameDetailsPeekView()) {
      return make<GameDetailsPeekView>(
          {.universeId = props.universeId, .source = given.source, .index = given.index, .onClose = given.onClose});
    }
    return InTheme("dark", make<GameDetails>({.universeId = props.universeId,
                                              .onClose = given.onClose,
                                              .referralSource = given.referralSource}));
  }
};

const PageEntry GAME_DETAIL(AppPage::GameDetail, [](const PageInfo& page) {
  return make<GameDetailsSelector>(
      {.universeId = UniverseId(page.detail), .arguments = as<GameDetailArguments>(page.extraProps)});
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
            ? make<RecommendedGameCarousel>(
                  {.universeId = id, .width = props.width, .margin = props.margin, .isOnPage = props.isOnPage})
            : nothing}});
}

double widthOfGameDetails(const kelta::State& store) {
  constexpr double MAXIMUM_CONTAINER_WIDTH = 640;
  const engine::Insets& inset = store[slices::GlobalGuiInset];
  return std::clamp(store[slices::ScreenSize].x - inset.left - inset.right, 0.0, MAXIMUM_CONTAINER_WIDTH);
}

double marginOfGameDetails(double width) { return width < 600 ? 20 : 40; }

void GameDetailsContent::mapState(const kelta::State& store, Props& props) {
  const Shared<GameDetail>* const game = store[slices::GameDetails].find(props.universeId);
  props.isUnknown = game && !*game;
}

Element GameDetailsContent::render() {
  const Length margin = besideGameDetails(props.width) + props.margin;
  if (props.isUnknown) {
    return TextLabel({textLook(font().Body, theme().TextDefault), Text = text("Feature.GameDetails.Message.NotFound"),
                      TextWrap = true, Size = {WHOLE, 360}, Padding = {margin, 0}});
  }
  const auto skeleton = [margin] {
    return widgets::LoadingSkeleton({{HALF, 35}, {0.25 * WHOLE, 24}, {WHOLE, 200}, {WHOLE, 24}, {0.6 * WHOLE, 24}},
                                    {Size = {WHOLE, 360}, Gap = 15, Padding = {margin, 20}});
  };
  const auto failure = [this] {
    return widgets::EmptyStatePage(props.onRetry, {Size = {WHOLE, props.roomForFailure}});
  };
  return make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                             .renderOnLoaded = [this] { return renderSections(); },
                                             .renderOnLoading = skeleton,
                                             .renderOnFailed = failure,
                                             .debugName = "GameDetails-" + props.universeId});
}

Element GameDetailsContent::renderSections() {
  const Element sections = make<GameDetailsSections>(
      {.universeId = props.universeId, .width = props.width, .margin = props.margin, .isOnPage = props.isOnPage});
  if (!props.isOnPage) return Column({Padding = {0, 20}}, {{"Sections", sections}});
  const Length beside = besideGameDetails(props.width);  // fingers and wheels there mean the page, too
  return make<widgets::ScrollingFrameWithExternalScrollBar>(
      {.attributes = {Size = WHOLE, Padding = {beside, 20, beside, ActionBar::height(BOTTOM_PADDING)},
                      changed(CanvasPosition) =
                          [this](Object& frame) { props.onScrolled(frame.get(CanvasPosition).y); }},
       .children = {{"Sections", sections}}});
}

void GameDetails::mapState(const kelta::State& store, Props& props) {
  props.status = thunks::FetchGameDetailsPageData.GetFetchingStatus(store, props.universeId);
  props.topBarHeight = GameDetailsTopBar::height(store);
  props.width = widthOfGameDetails(store);
  const engine::Insets& inset = store[slices::GlobalGuiInset];
  props.height = std::max(store[slices::ScreenSize].y - inset.top - inset.bottom, 0.0);
  if (const auto game = store[slices::GameDetails].get(props.universeId)) props.genre = game->genre;
}

Promise<Done> GameDetails::fetch() { return thunks::FetchGameDetailsPageData(service<Session>(), props.universeId); }

// It is higher than the page and moves more slowly, as if it were far away.
Element GameDetails::renderBackground() {
  constexpr double SPEED = 0.1, SURPLUS = 1.8;
  const AppTheme::AmbientImage& shown = props.status == RetrievalStatus::Done
                                            ? getAmbientImageWithGameGenre(props.genre)
                                            : appTheme().GameDetails.LoadingBackground;
  const double aspect = shown.Size.y / shown.Size.x;
  const double height = std::max(props.height * SURPLUS, props.width * aspect);
  const auto place = _way.map(
      [most = (height - props.height) / 2](double way) { return Length2(HALF, HALF - std::min(way * SPEED, most)); });
  return make<widgets::FadeInImageLabel>(
      {.image = shown.Image,
       .tint = shown.Tint,
       .attributes = {Size = {height / aspect, height}, AnchorPoint = {0.5, 0.5}, Position = place}});
}

Element GameDetails::render() {
  const double margin = marginOfGameDetails(props.width);
  const Element content = make<GameDetailsContent>({.universeId = props.universeId,
                                                    .width = props.width,
                                                    .margin = margin,
                                                    .status = props.status,
                                                    .onRetry = [this] { return fetch(); },
                                                    .roomForFailure = WHOLE - ActionBar::height(BOTTOM_PADDING),
                                                    .onScrolled = _follow,
                                                    .isOnPage = true});
  const Attributes column = {Size = {props.width, WHOLE}, At = {HALF, 0}};
  const Element background = Frame({column, ClipsDescendants = true}, {{"Image", renderBackground()}});
  const Element below = Frame({Position = {0, props.topBarHeight}, Size = {WHOLE, WHOLE - props.topBarHeight}},
                              {{"Background", background}, {"Loaded", content}});
  const Element bars = Frame(column, {{"TopBar", make<GameDetailsTopBar>({})},
                                      {"ActionBar", make<ActionBar>({.universeId = props.universeId,
                                                                     .margin = margin,
                                                                     .bottomPadding = BOTTOM_PADDING,
                                                                     .referralSource = props.referralSource})}});
  return make<widgets::FullscreenPageWithSafeArea>(
      {.background = theme().BackgroundDefault, .children = {{"Content", below}, {"Bars", bars}}});
}

}  // namespace app
