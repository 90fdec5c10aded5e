#include "app/friends/UserActiveGame.h"

#include "common/configuration/Features.h"
#include "common/games/GameCards.h"
#include "common/games/GameStates.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/http/Networking.h"
#include "common/http/RetryPause.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/navigation/thunks.h"
#include "common/overlay/thunks.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/thumbnails/slices.h"
#include "common/users/joinGame.h"
#include "widgets/frames/Line.h"
#include "widgets/loading/LoadingBar.h"
#include "widgets/menus/MenuSizes.h"
#include "widgets/pictures/LoadableImage.h"
#include "widgets/texts/IconText.h"

namespace app {

using namespace vuxel;

namespace {
constexpr double ICON = 90, NAME_HEIGHT = 40;
}

void UserActiveGame::mapState(const kelta::State& store, Props& props) {
  props.placeInfo = store[slices::UniversePlaceInfos].get(props.universeId);
  props.icon = iconOfGame(store, props.universeId);
  props.isCompact = store[slices::FormFactor] == FormFactor::COMPACT;
  props.screenWidth = store[slices::ScreenSize].x;
}

void UserActiveGame::didMount() {
  if (!props.placeId.empty() && (!props.player || !props.placeInfo)) run(load());
}

// What was refused with the friends, or just now, comes while somebody looks.
Promise<Done> UserActiveGame::load() {
  constexpr double FIRST_PAUSE = 2, LONGEST_PAUSE = 32;  // in seconds
  for (double pause = FIRST_PAUSE; pause <= LONGEST_PAUSE; pause *= 2) {
    try {
      const auto places =
          co_await dispatch(thunks::ApiFetchGamesDataByPlaceIds, service<Networking>(), std::vector{props.placeId});
      if (!places.empty()) break;
    } catch (const Failure&) {
    }
    co_await RetryPause(pause);
  }
  co_return Done{};
}

void UserActiveGame::openDetails(std::string_view fromWhere) {
  if (!props.placeInfo) return;
  if (props.player) {
    events::peopleListViewGameDetail(service<Analytics>().EventStream, props.player->id, props.index,
                                     props.placeInfo->universeRootPlaceId, fromWhere);
  }
  dispatch(thunks::CloseCentralOverlay);
  dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GameDetail, .detail = props.universeId});
}

void UserActiveGame::join() {
  const User& player = *props.player;
  dispatch(thunks::CloseCentralOverlay);
  events::peopleListJoinGame(service<Analytics>().EventStream, player.id, props.index,
                             props.placeInfo->universeRootPlaceId, player.gameInstanceId);
  joinGame(player);
}

Element UserActiveGame::render() {
  constexpr double MARGIN = 12, GAP = 15, LEFT = MARGIN + ICON + GAP;
  const Element line = widgets::Line({At = {0, WHOLE}});
  if (!props.isCompact) {
    const double width = widgets::DEFAULT_WIDE_CONTEXTUAL_MENU__WIDTH;
    return Frame({Size = {WHOLE, WIDE_HEIGHT}, BackgroundColor = theme().BackgroundUIDefault},
                 {{"Icon", Frame({Position = MARGIN, Size = ICON}, {{"Button", renderIcon()}})},
                  {"Name", renderName({Position = {LEFT, MARGIN}, Size = {WHOLE - (LEFT + MARGIN), NAME_HEIGHT},
                                       TextXAlignment = Align::Start, TextYAlignment = Align::Start})},
                  {"Action", Frame({Size = {0, 0}, FitContent = Axis::XY, At = {WHOLE - MARGIN, WHOLE - MARGIN}},
                                   {{"Button", renderButton(width - LEFT - MARGIN)}})},
                  {"Line", line}});
  }
  // The icon stands half above the sheet.
  constexpr double BORDER = 2, BOX = BORDER + ICON + BORDER, SIDE = 15;
  const Element icon =
      Frame({Size = BOX, BackgroundColor = theme().BackgroundUIDefault, Padding = BORDER}, {{"Button", renderIcon()}});
  const Element name = renderName({Size = {WHOLE, 0}, FitContent = Axis::Y, MaxSize = {10000, NAME_HEIGHT}});
  const Element button = renderButton(props.screenWidth - 2 * SIDE);
  const Element column = Column({HorizontalAlignment = Align::Center, Padding = {SIDE, 0, SIDE, 24}},
                                {{"Icon", icon},
                                 {"Name", Column({Padding = {0, 12, 0, 0}}, {{"Text", name}})},
                                 {"Action", button ? Row({Padding = {0, 24, 0, 0}}, {{"Button", button}}) : nothing}});
  return Frame({Size = {WHOLE, 0}, FitContent = Axis::Y},
               {{"Background", Frame({Position = {0, BOX / 2}, Size = {WHOLE, WHOLE - BOX / 2},
                                      BackgroundColor = theme().BackgroundUIDefault})},
                {"Card", column},
                {"Line", line}});
}

Element UserActiveGame::renderIcon() {
  const Element picture = make<widgets::LoadableImage>(
      {.image = props.icon, .loadingImage = std::string(Constants::DEFAULT_GAME_ICON), .attributes = {Size = WHOLE}});
  return ImageButton({Size = WHOLE, Activated = [this] { openDetails("gameIcon"); }}, {{"Picture", picture}});
}

Element UserActiveGame::renderName(const Attributes& attributes) {
  const std::string name = props.placeInfo ? props.placeInfo->name
                           : props.player  ? props.player->lastLocation.value_or("")
                                           : "";
  return TextButton({textLook(font().Header2, theme().TextEmphasis), Text = name, TextWrap = true, TextEllipsis = true,
                     Activated = [this] { openDetails("gameTitle"); }, attributes});
}

Element UserActiveGame::renderButton(double maxWidth) {
  if (!props.placeInfo) return Frame({Size = {104, 32}}, {{"Loading", widgets::LoadingBarWithTheme()}});
  const auto button = [&](const std::string& caption, const char* icon, const Color& fill, const Color& content,
                          Callback<void()> onActivated) {
    return widgets::FitImageTextButton(
        {.text = caption,
         .leftIcon = icon,
         .minWidth = 90,
         .maxWidth = maxWidth,
         .textAttributes = textLook(font().Header2, content),
         .attributes = {buttonFill(fill), PressTint = true, Activated = std::move(onActivated)}});
  };
  const auto& colors = theme();
  const auto open = [this] { openDetails("viewDetailButton"); };
  if (props.player && props.placeInfo->isPlayable == true) {
    return button(text("Feature.Chat.Drawer.Join"), "", colors.ContextualPrimaryDefault,
                  colors.ContextualPrimaryContent, [this] { join(); });
  }
  if (props.placeInfo->reasonProhibited == toText(PlayabilityStatus::PurchaseRequired)) {
    const char* const icon = flags::IsTokkaHexIconEnabled() ? "UniApp/icons/common/tokka_small"
                                                            : "kvrasset://textures/ui/UniApp/icons/ic-TOKKA.png";
    return button(NumberLocalization::localize(props.placeInfo->price.value_or(0), localization().GetLocale()), icon,
                  colors.ContextualPrimaryDefault, colors.ContextualPrimaryContent, open);
  }
  if (!props.player) return nothing;  // of a game whose page is one tap away there is nothing to say
  return button(text("Feature.Chat.Drawer.ViewDetails"), "", colors.SystemPrimaryDefault, colors.SystemPrimaryContent,
                open);
}

}  // namespace app
