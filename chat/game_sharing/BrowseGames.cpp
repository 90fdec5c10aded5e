#include "chat/game_sharing/BrowseGames.h"

#include <array>

#include "chat/elements/ResponseIndicator.h"
#include "chat/elements/TitledScreen.h"
#include "chat/game_sharing/SharedGameList.h"
#include "chat/game_sharing/shareGameEvents.h"
#include "chat/game_sharing/thunks.h"
#include "chat/records/slices.h"
#include "chat/screens/ScreenRegistration.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/TabStrip.h"

namespace chat {

using namespace vuxel;

namespace {

const ScreenRegistration BROWSE_GAMES{Intent::BrowseGames, [](const Route& route, bool) {
                                        return make<BrowseGames>({.conversationId = route.parameters.conversationId});
                                      }};

struct Sort {
  const char *name, *titleKey, *emptyKey;
};
constexpr std::array<Sort, 4> SORTS = {
    {{"Popular", "Feature.Chat.ShareGameToChat.Popular", "Feature.Chat.ShareGameToChat.NoPopularGames"},
     {"MyRecent", "Feature.Chat.ShareGameToChat.Recent", "Feature.Chat.ShareGameToChat.NoRecentGames"},
     {"MyFavorite", "Feature.Chat.ShareGameToChat.Favorites", "Feature.Chat.ShareGameToChat.NoFavoriteGames"},
     {"FriendActivity", "Feature.Chat.ShareGameToChat.FriendActivity",
      "Feature.Chat.ShareGameToChat.NoFriendActivity"}}};

}  // namespace

void BrowseGames::mapState(const kelta::State& store, Props& props) {
  props.isSharing = thunks::ShareGame.GetFetchingStatus(store, props.conversationId) == RetrievalStatus::Fetching;
}

void BrowseGames::didMount() {
  if (flags::isShareGameEventConsolidationEnabled())
    shareGameEvents::entryPoint(service<Analytics>(), shareGameEvents::ButtonName::uniChatInputBar);
}

void BrowseGames::select(std::size_t index) {
  setState(&BrowseGamesState::selected, index);
  if (_fetched.insert(index).second) (void)thunks::FetchSharedGames(service<Session>(), std::string(SORTS[index].name));
}

void BrowseGames::share(const Game& game) const {
  const kelta::State store = service<kelta::Store>().state();
  const bool isSharing = thunks::ShareGame.GetFetchingStatus(store, props.conversationId) == RetrievalStatus::Fetching;
  if (isSharing) return;  // a second tap in the same frame
  const UserId localUser = store[slices::LocalUserId];
  (void)thunks::ShareGame(service<Session>(), props.conversationId, game.universeId);
  if (flags::isShareGameEventConsolidationEnabled()) {
    const Shared<Conversation> conversation = store[slices::Conversations].get(props.conversationId);
    shareGameEvents::inviteSent(service<Analytics>(), shareGameEvents::ButtonName::uniChatInputBar,
                                {.placeId = game.placeId,
                                 .gameId = game.universeId,
                                 .senderId = localUser,
                                 .conversationId = props.conversationId,
                                 .participants = conversation ? conversation->participants : std::vector<UserId>()});
  } else {
    service<Analytics>().EventStream.setKVREventStream(
        "touch", "shareGameToChatFromChat",
        {{"uid", localUser}, {"cid", props.conversationId}, {"pid", game.universeId}});
  }
}

Element BrowseGames::render() {
  constexpr double TABS = 44;
  std::vector<std::string> labels;
  for (const Sort& sort : SORTS) labels.push_back(text(sort.titleKey));
  const Element tabs = make<widgets::TabStrip>({.labels = std::move(labels),
                                                .selected = state.selected,
                                                .onSelected = [this](std::size_t index) { select(index); },
                                                .lineHeight = 4,
                                                .attributes = {Size = {WHOLE, TABS}}});
  const Element shadow = ImageLabel({Position = {0, TABS}, Size = {WHOLE, 5},
                                     Image = "kvrasset://textures/ui/UniChat/graphic/gr-overlay-shadow.png"});
  const Sort& sort = SORTS[state.selected];
  const Element games = make<SharedGameList>(
      {.sortName = sort.name, .emptyText = text(sort.emptyKey), .isSharing = props.isSharing, .onShared = _share});
  return make<TitledScreen>(
      {.title = text("Feature.Chat.ShareGameToChat.BrowseGames"),
       .content = Frame({Size = WHOLE},
                        {{"Sorts", tabs},
                         {"Games", Frame({Position = {0, TABS}, Size = {WHOLE, WHOLE - TABS}}, {{sort.name, games}})},
                         {"Shadow", shadow},
                         {"Busy", props.isSharing ? ResponseIndicator() : nothing}}),
       .background = theme().BackgroundDefault});
}

}  // namespace chat
