#include "chat/conversation/GameCard.h"

#include <algorithm>

#include "chat/elements/TextSizes.h"
#include "chat/sync/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/games/GameCards.h"
#include "common/games/GameDetailArguments.h"
#include "common/games/LaunchGame.h"
#include "common/games/gameThunks.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/AppTheme.h"
#include "common/text/Text.h"
#include "common/thumbnails/slices.h"
#include "common/thumbnails/thunks.h"
#include "widgets/buttons/GenericTextButton.h"
#include "widgets/loading/LoadingIndicator.h"
#include "widgets/loading/RetryButton.h"
#include "widgets/pictures/LoadableImage.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr double PIN = 40;  // the width of its button
constexpr double TITLE = 25;

std::string inOneLine(std::string description) {
  constexpr std::string_view BREAKS = "\t\n\v\f\r";
  std::ranges::replace_if(
      description, [&](char c) { return BREAKS.find(c) != std::string_view::npos; }, ' ');
  return description;
}

bool mayCome(RetrievalStatus status) {
  return status == RetrievalStatus::NotStarted || status == RetrievalStatus::Fetching;
}

}  // namespace

void GameCard::mapState(const kelta::State& store, Props& props) {
  if (props.universeId.empty()) {
    const Shared<PlaceInfoModel> place = store[slices::PlaceInfos].get(props.placeId);
    props.hasFailed = !place && !mayCome(thunks::GetPlaceInfo.GetFetchingStatus(store, props.placeId));
    if (!place) return;
    props.universeId = place->universeId;
  }
  const UniverseId& id = props.universeId;
  props.details = store[slices::GameDetails].get(id);
  const Shared<Thumbnail> icon = store[slices::GameIcons].get(id);  // whatever the app's tiles show
  props.icon = icon ? icon->url.value_or("") : "";
  const GamePlayability* const playability = store[slices::PlayabilityStatus].find(id);
  props.isPlayable = playability && playability->isPlayable;
  const auto iconStatus =
      ApiFetchThumbnails::GetFetchingStatus(store, id, ApiFetchThumbnails::DEFAULT_ICON_SIZE, "Game");
  props.hasFailed = !props.details && !mayCome(thunks::ApiFetchGameDetails.GetFetchingStatus(store, id));
  props.isGone = props.hasFailed && store[slices::GameDetails].contains(id);
  props.isWaiting = !props.details || (!icon && mayCome(iconStatus)) ||
                    (!playability && mayCome(thunks::ApiFetchPlayabilityStatus.GetFetchingStatus(store, id)));
  if (props.placeId.empty() && props.details) props.placeId = props.details->rootPlaceId;
}

void GameCard::didUpdate(const Props& previous, const NoState&) {
  if (previous.universeId != props.universeId) run(fetch());
}

Promise<Done> GameCard::fetch() {
  if (props.universeId.empty()) return thunks::GetPlaceInfo(service<Session>(), props.placeId);
  (void)dispatch(thunks::ApiFetchGameIcons, service<Networking>(), std::vector{props.universeId},
                 ApiFetchThumbnails::DEFAULT_ICON_SIZE);
  (void)thunks::ApiFetchPlayabilityStatus(service<Session>(), props.universeId);
  return thunks::ApiFetchGameDetails(service<Session>(), props.universeId);
}

void GameCard::report(const char* context, const char* event, const char* nameOfPlace) const {
  analytics::Fields fields = {{"conversationId", props.conversationId}};
  if (!props.placeId.empty()) fields.emplace(nameOfPlace, props.placeId);
  service<Analytics>().EventStream.setKVREventStream(context, event, std::move(fields));
}

void GameCard::play() const {
  report("touch", "clickBtnFromLinkCardInChat", "placeId");
  if (props.placeId.empty()) return;
  report("PlayGameFromLinkCard", "gamePlayIntent", "rootPlaceId");
  LaunchGame({.placeId = props.placeId});
}

void GameCard::openDetails() const {
  if (props.universeId.empty()) return;
  report("touch", "clickBtnFromLinkCardInChat", "placeId");
  GameDetailArguments arguments;
  if (flags::isGameplayIntentReferralSourceEnabled()) arguments.referralSource = "UniChatAssetCard";
  dispatch(
      thunks::NavigateDown,
      PageInfo{.name = AppPage::GameDetail, .detail = props.universeId, .extraProps = share(std::move(arguments))});
}

Element GameCard::renderCover() {
  const bool isLoading = !props.icon.empty() && !widgets::LoadableImage::isLoaded(props.icon);
  const bool isCovered = props.hasFailed || props.isWaiting || isLoading;
  const Element gone = TextLabel({textLook(sized(ChatText::Caption, font().CaptionBody), theme().TextDefault),
                                  TextWrap = true, Size = WHOLE, Text = text("Feature.GameDetails.Message.NotFound")});
  const Element sign =
      props.isGone      ? gone
      : props.hasFailed ? make<widgets::RetryButton>({.onRetry = [this] { return fetch(); }, .attributes = {At = HALF}})
                        : make<widgets::LoadingIndicator>({.attributes = {At = HALF}});
  return Frame({Size = WHOLE, Active = isCovered, BackgroundColor = theme().BackgroundUIDefault,
                BackgroundTransparency = _cover.to(isCovered ? 0 : 1)},
               {{"Sign", isCovered ? sign : nothing}});
}

Element GameCard::renderPin() {
  const auto pin = [this] {
    if (props.universeId.empty()) return;
    (void)thunks::PinGame(service<Session>(), props.conversationId, props.universeId);
  };
  const Color color = _pin.isPressed() ? theme().IconEmphasis : theme().IconDefault;
  return ImageButton(
      {_pin.follow(), Size = {PIN, 36}, AnchorPoint = {0.5, 0.5}, Position = {WHOLE - 10, TITLE / 2}, Activated = pin},
      {{"Icon", ImageLabel({Size = 20, At = HALF, ImageColor = color,
                            Image = "kvrasset://textures/ui/UniChat/icons/ic-pin.png"})}});
}

Element GameCard::render() {
  constexpr double ICON = 64, GAP = 12, BUTTON = 32;
  const GameDetail game = props.details ? *props.details : GameDetail();
  const std::string description = inOneLine(game.description);
  const bool isBlank = props.details && TextUtility::Trim(description).empty();
  const bool canPin = policy().getChatPlayTogether();
  const Element title =
      TextLabel({fittingLook(sized(ChatText::Body, font().CaptionHeader), theme().TextEmphasis),
                 Size = {WHOLE - (canPin ? PIN : 0), TITLE}, Text = game.name, TextXAlignment = Align::Start});
  const Element icon = make<widgets::LoadableImage>({.image = props.icon,
                                                     .loadingImage = std::string(Constants::DEFAULT_GAME_ICON),
                                                     .onLoaded = [this] { renderAgain(); },
                                                     .attributes = {Size = ICON}});
  const Element words =
      TextLabel({textLook(sized(ChatText::Caption, font().CaptionBody), theme().TextDefault), TextWrap = true,
                 TextEllipsis = true, Size = {WHOLE - ICON - GAP, ICON}, Position = {ICON + GAP, 0},
                 TextXAlignment = Align::Start, TextYAlignment = Align::Start,
                 Text = isBlank ? text("Feature.Chat.Label.NoDescriptionYet") : description});
  const Element body = ImageButton({Size = {WHOLE, ICON}, PressTint = false, Activated = [this] { openDetails(); }},
                                   {{"Icon", icon}, {"Description", words}});
  const Element button = make<widgets::GenericTextButton>(
      {.themeSettings = props.isPlayable ? appTheme().ContextPrimaryButton : appTheme().SecondaryButton,
       .text = text(props.isPlayable ? "Common.VisitGame.Label.Play" : "Feature.Chat.Action.ViewAssetDetails"),
       .onActivated = [this] { props.isPlayable ? play() : openDetails(); },
       .attributes = {Size = {WHOLE, BUTTON}}});
  const Element content = Column({Gap = GAP}, {{"Title", title}, {"Body", body}, {"Button", button}});
  return Frame({Size = {WHOLE, TITLE + ICON + BUTTON + 2 * GAP}},
               {{"Content", content}, {"Pin", canPin ? renderPin() : nothing}, {"Cover", renderCover()}});
}

}  // namespace chat
