#include "app/game_details/ActionBar.h"

#include "app/game_details/GameDetailMore.h"
#include "app/game_details/PurchaseGame.h"
#include "common/account/Tokka.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/games/ErrorKeys.h"
#include "common/games/GameCards.h"
#include "common/games/LaunchGame.h"
#include "common/games/actions.h"
#include "common/games/gameThunks.h"
#include "common/games/slices.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/localization/NumberLocalization.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/reports/events.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "common/toasts/thunks.h"
#include "widgets/buttons/GenericIconButton.h"
#include "widgets/pictures/Shimmer.h"
#include "widgets/texts/IconText.h"

namespace app {

using namespace vuxel;
using Constants::GameDetails::ActionBarGradientHeight, Constants::GameDetails::ActionBarHeight;

namespace {

template <class T>
std::optional<T> entryOf(const ByUniverse<T>& entries, const UniverseId& id) {
  const T* const found = entries.find(id);
  return found ? std::optional(*found) : std::nullopt;
}

bool isPending(RetrievalStatus status) {
  return status == RetrievalStatus::NotStarted || status == RetrievalStatus::Fetching;
}

}  // namespace

PlayButtonStates selectPlayButtonState(const PlayabilityFacts& facts) {
  using enum PlayButtonStates;
  if (facts.game && facts.playability && facts.playability->isPlayable) return Playable;  // whatever is on its way
  if (isPending(facts.playabilityStatus) || (!facts.game && isPending(facts.detailsStatus))) return Loading;
  if (!facts.game) return UnplayableOther;
  if (facts.playabilityStatus != RetrievalStatus::Done || !facts.playability) return Playable;
  const auto reason = fromText<PlayabilityStatus>(facts.playability->playabilityStatus);
  if (reason == PlayabilityStatus::UniverseRootPlaceIsPrivate) return Private;
  if (reason == PlayabilityStatus::PurchaseRequired && facts.product && facts.product->isForSale) return PaidAccess;
  return UnplayableOther;
}

void PlayButton::mapState(const kelta::State& store, Props& props) {
  const UniverseId& id = props.universeId;
  props.facts = {.playabilityStatus = thunks::FetchGamePlayabilityAndProductInfo.GetFetchingStatus(store, id),
                 .detailsStatus = thunks::ApiFetchGameDetails.GetFetchingStatus(store, id),
                 .playability = entryOf(store[slices::PlayabilityStatus], id),
                 .game = store[slices::GameDetails].get(id),
                 .product = entryOf(store[slices::GamesProductInfo], id)};
  props.mayVoteOncePlayed =
      store[slices::UserGameVotes].get(id).reasonForNotVoteable == toText(ReasonForNotVoteable::PlayGame);
}

void PlayButton::activate(const std::string& themeName) {
  switch (selectPlayButtonState(props.facts)) {
    case PlayButtonStates::Loading: return;
    case PlayButtonStates::Playable: return launch();
    case PlayButtonStates::PaidAccess: return buy(themeName);
    case PlayButtonStates::Private:
    case PlayButtonStates::UnplayableOther: return explain();
  }
}

void PlayButton::launch() {
  const PlaceId& placeId = props.facts.game->rootPlaceId;
  std::optional<std::string_view> source;
  if (flags::isGameplayIntentReferralSourceEnabled() && !props.referralSource.empty()) source = props.referralSource;
  events::gamePlayIntent(service<Analytics>().EventStream, "PlayButton", placeId, placeId, source);
  LaunchGame({.referralPage = "UniGameCard", .placeId = placeId});
  if (props.mayVoteOncePlayed) dispatch(actions::ClearUserGameVotes{props.universeId});
}

void PlayButton::explain() {
  const auto& playability = props.facts.playability;
  const bool hasReason = props.facts.game && playability && !playability->playabilityStatus.empty() &&
                         playability->playabilityStatus != toText(PlayabilityStatus::PurchaseRequired);
  const std::string reason = hasReason ? playability->playabilityStatus : "UnplayableOtherReason";
  dispatch(thunks::ShowToast, ToastMessage{.toastType = ToastType::PlayButtonError,
                                           .toastMessage = std::string(LaunchErrorLocalizationKeys(reason))});
}

void PlayButton::buy(const std::string& themeName) {
  PurchaseGameArguments arguments;
  arguments.gameName = props.facts.game->name;
  arguments.product = *props.facts.product;
  arguments.themeName = themeName;
  dispatch(actions::SetCentralOverlay{OverlayType::PurchaseGame, share(std::move(arguments))});
}

Element PlayButton::render() {
  const AppTheme::Button look = appTheme().ContextPrimaryButton;
  const PlayButtonStates shown = selectPlayButtonState(props.facts);
  const bool isActive = shown == PlayButtonStates::Playable || shown == PlayButtonStates::PaidAccess;
  const Color fill = shown == PlayButtonStates::Loading ? Color(look.Color, appTheme().LoadingTransparency)
                     : !isActive                        ? look.Disabled
                     : _pointer.isPressed()             ? look.OnPress
                                                        : look.Color;
  const auto icon = [&](const char* name) {
    return ImageLabel({Size = 36, At = HALF, Image = std::string("UniApp/icons/GameDetails/") + name,
                       ImageColor = Color(look.Text, fill.transparency)});
  };
  const auto price = [&] {
    constexpr double ICON = 26, GAP = 5;
    return widgets::FitImageTextFrame(
        GAP, {Size = ICON, Image = std::string(Constants::TokkaIcon()), ImageColor = look.Text},
        {textLook(font().Header1, look.Text),
         Text = NumberLocalization::localize(props.facts.product->price, localization().GetLocale())},
        {At = HALF});
  };
  Element content;
  switch (shown) {
    case PlayButtonStates::Loading: content = make<widgets::ShimmerAnimation>({.shimmerSpeed = 1.5}); break;
    case PlayButtonStates::Playable: content = icon("play"); break;
    case PlayButtonStates::PaidAccess: content = price(); break;
    case PlayButtonStates::Private: content = icon("private"); break;
    case PlayButtonStates::UnplayableOther: content = icon("unavailable"); break;
  }
  return ImageButton({buttonFill(fill), _pointer.follow(), ClipsDescendants = true,
                      Activated = [this, theme = appTheme().Name] { activate(theme); }, props.attributes},
                     {{std::string(toText(shown)), content}});
}

void ActionBar::mapState(const kelta::State& store, Props& props) {
  const bool isKnown = store[slices::GameDetails].get(props.universeId) != nullptr;
  props.isLoading = !isKnown && isPending(thunks::ApiFetchGameDetails.GetFetchingStatus(store, props.universeId));
  props.canOpenMore = isKnown && store[slices::CentralOverlay].type != OverlayType::GameDetailMore;
  props.screenWidth = store[slices::ScreenSize].x;
}

double ActionBar::height(double bottomPadding) { return ActionBarHeight + ActionBarGradientHeight + bottomPadding; }

void ActionBar::openMore(const std::string& themeName) {
  if (!props.canOpenMore || !_more || !_bar) return;
  constexpr double WIDTH = 300;
  const Vector2 at = _more->get(PositionOnScreen);
  GameDetailMoreArguments arguments;
  arguments.universeId = props.universeId;
  arguments.themeName = themeName;
  arguments.corner = {at.x, at.y - 15};
  arguments.width = props.screenWidth < 600 ? _bar->get(SizeOnScreen).x - 2 * props.margin : WIDTH;
  dispatch(actions::SetCentralOverlay{OverlayType::GameDetailMore, share(std::move(arguments))});
}

Element ActionBar::renderMoreButton() {
  return Frame({Ref = _more, Size = ActionBarHeight},
               {{"Button", make<widgets::GenericIconButton>(
                               {.iconImage = "UniApp/icons/GameDetails/more",
                                .iconSize = 37,
                                .isDisabled = !props.canOpenMore,
                                .isLoading = props.isLoading,
                                .withNewThemeProvider = true,
                                .onActivated = [this, theme = appTheme().Name] { openMore(theme); }})}});
}

Element ActionBar::render() {
  constexpr double GAP = 10;
  const bool hasMore = policy().getGameDetailsMorePage();
  const double beside = hasMore ? ActionBarHeight + GAP : 0;
  const Element play =
      make<PlayButton>({.universeId = props.universeId,
                        .referralSource = props.referralSource,
                        .attributes = {Position = {beside, 0}, Size = {WHOLE - beside, ActionBarHeight}}});
  const Color& ground = theme().BackgroundDefault;
  const Element fading = ImageLabel({Size = {WHOLE, ActionBarGradientHeight}, ImageColor = ground,
                                     Image = "kvrasset://textures/ui/UniApp/graphic/gradient_0_100.png"});
  const Element bar =
      Frame({Ref = _bar, Position = {0, ActionBarGradientHeight}, Size = {WHOLE, WHOLE - ActionBarGradientHeight},
             BackgroundColor = ground, Active = true, Padding = {props.margin, 0}},
            {{"More", hasMore ? renderMoreButton() : nothing}, {"Play", play}});
  return Frame({Size = {WHOLE, height(props.bottomPadding)}, At = {0, WHOLE}}, {{"Fading", fading}, {"Bar", bar}});
}

}  // namespace app
