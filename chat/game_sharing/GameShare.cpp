#include "chat/game_sharing/GameShare.h"

#include "chat/elements/TextInputEntry.h"
#include "chat/elements/TextSizes.h"
#include "chat/elements/TitledScreen.h"
#include "chat/game_sharing/GameShareCard.h"
#include "chat/game_sharing/shareGameEvents.h"
#include "chat/game_sharing/thunks.h"
#include "chat/hub/ConversationList.h"
#include "chat/hub/HubNotices.h"
#include "chat/records/slices.h"
#include "chat/screens/ScreenRegistration.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/games/GameCards.h"
#include "common/games/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/thumbnails/slices.h"
#include "common/users/friends.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/pictures/LoadableImage.h"

namespace chat {

using namespace vuxel;

namespace {

const ScreenRegistration GAME_SHARE{
    Intent::GameShare, [](const Route& route, bool) { return make<GameShare>({.placeId = route.parameters.placeId}); }};

constexpr double GAME = 72;  // the height of the one that is shared
constexpr double LEFT = 72;  // where all texts begin

}  // namespace

void GameShare::mapState(const kelta::State& store, Props& props) {
  props.isChatEnabled = store[slices::ChatSettings].chatEnabled;
  props.status = thunks::FetchGameToShare.GetFetchingStatus(store, props.placeId);
  if (store[slices::OldestConversationIsFetched] && store[slices::Conversations].empty()) {  // the friends are the list
    props.hasNobody = friendsStatus(store) == RetrievalStatus::Done;
    if (friendsStatus(store) == RetrievalStatus::Fetching) props.status = RetrievalStatus::Fetching;
  }
  props.place = store[slices::PlaceInfos].get(props.placeId);
  if (props.place) props.icon = iconOfGame(store, props.place->universeId);
}

void GameShare::didMount() {
  (void)load();
  if (flags::isVuxelShareTargetGameEnabled())
    shareGameEvents::entryPoint(service<Analytics>(), shareGameEvents::ButtonName::uniGameDetails, props.placeId,
                                props.place ? props.place->universeId : UniverseId());
}

Promise<Done> GameShare::load() const { return thunks::FetchGameToShare(service<Session>(), props.placeId); }

Promise<Done> GameShare::send(Shared<Conversation> conversation) {
  const ConversationId id = lastingIdOf(*conversation);
  if (state.outcomes.contains(id)) co_return Done{};  // a second tap in the same frame
  const auto show = [&](const char* word) { setState([&](GameShareState& now) { now.outcomes[id] = word; }); };
  const bool showsProgress = flags::isVuxelShareTargetGameEnabled();
  show(showsProgress ? "Response.Sending" : "Feature.Chat.Label.Sent");
  const SendingResult result =
      co_await thunks::SendGame(service<Session>(), service<Analytics>(), std::move(conversation), props.place);
  if (result == SendingResult::SENT) {
    show("Feature.Chat.Label.Sent");
  } else if (showsProgress) {
    show("Message.Error");
  } else {  // one can try again
    setState([&](GameShareState& now) { now.outcomes.erase(id); });
  }
  co_return Done{};
}

Element GameShare::renderGame() const {
  constexpr double MARGIN = 12, ICON = 48;
  const auto line = [](const Attributes& look, double height, const std::string& words) {
    return TextLabel({look, Text = words, Size = {WHOLE, height}, TextXAlignment = Align::Start, TextEllipsis = true});
  };
  const Element icon =
      make<widgets::LoadableImage>({.image = props.icon,
                                    .loadingImage = "kvrasset://textures/ui/UniChat/icons/share-game-thumbnail.png",
                                    .attributes = {Size = ICON, At = {MARGIN, HALF}}});
  const Element words = Column(
      {Position = {LEFT, 0}, Size = {WHOLE - (LEFT + MARGIN), WHOLE}, FitContent = Axis::None,
       VerticalAlignment = Align::Center},
      {{"Name", line(textLook(sized(ChatText::Preview, font().Header2), theme().TextEmphasis), 22, props.place->name)},
       {"Creator", line(textLook(sized(ChatText::Caption, font().CaptionBody), theme().TextDefault), 20,
                        text("Feature.Chat.Label.ByBuilder", {{"USERNAME", props.place->builder}}))}});
  return Frame({Size = {WHOLE, GAME}, BackgroundColor = theme().BackgroundUIDefault, Visible = !state.isLow},
               {{"Icon", icon}, {"Words", words}});
}

Element GameShare::renderConversations() {
  if (!props.place) return nothing;  // who wanted to share it has gone
  const auto card = [this, outcomes = state.outcomes](const Shared<Conversation>& conversation) {
    const auto outcome = outcomes.find(lastingIdOf(*conversation));
    return make<GameShareCard>({.conversation = conversation,
                                .outcome = outcome == outcomes.end() ? "" : text(outcome->second),
                                .onSent = _send});
  };
  constexpr double LOW = 250;
  const auto measure = [this](Object& box) { setState(&GameShareState::isLow, box.get(SizeOnScreen).y < LOW); };
  const double top = state.isLow ? 0 : GAME + 12;
  const Element search = make<TextInputEntry>(
      {.icon = "kvrasset://textures/ui/UniChat/icons/ic-search.png",
       .placeholderText = text("Feature.Chat.Label.SearchForFriendsAndChat"),
       .fill = theme().BackgroundUIDefault,
       .indent = LEFT,
       .onChanged = [this](const std::string& typed) { setState(&GameShareState::searchText, typed); },
       .attributes = {Position = {0, top}}});
  const Element list = make<ConversationList>(
      {.searchText = state.searchText, .renderRow = card, .rowHeight = GameShareCard::HEIGHT, .keepsPlaces = true});
  const double below = top + TextInputEntry::ROW;
  return Frame({Size = WHOLE, changed(SizeOnScreen) = measure},
               {{"Game", renderGame()},
                {"Search", search},
                {"Conversations", Frame({Position = {0, below}, Size = {WHOLE, WHOLE - below}},
                                        {{"List", props.hasNobody ? NoFriendsIndicator() : list}})}});
}

Element GameShare::render() {
  constexpr double WIDEST = 540;
  const Element content =
      make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                          .renderOnLoaded = [this] { return renderConversations(); },
                                          .renderOnLoading = ChatLoadingIndicator,
                                          .renderOnFailed = widgets::RenderOnFailedStyle::EmptyStatePage,
                                          .onRetry = [this] { return load(); },
                                          .debugName = "GameShare"});
  return make<TitledScreen>({.title = text("Feature.Chat.Heading.ShareGameToChat"),
                             .onBack = props.onClosed,
                             .content = Frame({Size = WHOLE, MaxSize = {WIDEST, 10000}, At = {HALF, 0}},
                                              {{"Content", props.isChatEnabled ? content : ChatDisabledIndicator()}}),
                             .background = theme().BackgroundDefault});
}

}  // namespace chat
