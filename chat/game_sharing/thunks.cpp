#include "chat/game_sharing/thunks.h"

#include <vector>

#include "chat/game_sharing/shareGameEvents.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/sending.h"
#include "chat/web/requests.h"
#include "common/account/slices.h"
#include "common/chat/requests.h"
#include "common/configuration/Flags.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/http/Networking.h"
#include "common/thumbnails/thunks.h"
#include "engine/Engine.h"

namespace chat {

namespace {

Promise<Done> fetchGames(kelta::Store& store, const Networking& networking, std::string sortName) {
  constexpr auto SORTS = Constants::GameSortGroups::GamesSeeAll;
  if (store.state()[slices::NextTokenRefreshTime].get(SORTS) <= engine::current().now())
    co_await thunks::ApiFetchSortTokens(store, networking, SORTS);
  co_await thunks::ApiFetchGamesData(store, networking, sortName);

  const kelta::State state = store.state();
  std::vector<PlaceId> unknown;
  for (const GameSortEntry& game : state[slices::GameSortsContents].get(sortName)->entries) {
    if (!state[slices::PlaceInfos].contains(game.placeId)) unknown.push_back(game.placeId);
  }
  if (!unknown.empty()) co_await thunks::ApiFetchPlaceInfos(store, networking, std::move(unknown));
  co_return Done{};
}

Promise<Done> post(kelta::Store& store, const Networking& networking, ConversationId conversationId,
                   UniverseId universeId) {
  const Json reply = co_await requests::ChatSendGameLinkMessage(networking, conversationId, universeId);
  if (reply["resultType"].text() != "Success") throw Refused();
  receiveSent(store, networking, conversationId, reply);
  co_return Done{};
}

void showFailure(kelta::Store& store) {
  store.dispatch(
      actions::ShowToast{{ToastIDs::GAME_NOT_SHAREABLE, "Feature.Chat.ShareGameToChat.FailedToShareTheGame"}});
}

Promise<Done> shareGame(kelta::Store& store, const Networking& networking, ConversationId conversationId,
                        UniverseId universeId) {
  try {
    co_await post(store, networking, conversationId, universeId);
  } catch (const Failure&) {
    showFailure(store);
    throw;
  }
  const kelta::State state = store.state();
  const Route* const shown = state[slices::Location].current();
  if (shown && *shown == Route{Intent::BrowseGames, {.conversationId = conversationId}})
    store.dispatch(actions::RemoveRoute{Intent::BrowseGames});  // the person may have gone elsewhere meanwhile
  co_return Done{};
}

Promise<Done> fetchGameToShare(kelta::Store& store, const Networking& networking, PlaceId placeId) {
  if (!store.state()[slices::AppLoaded]) co_await thunks::FetchChatData(store, networking);
  if (!store.state()[slices::PlaceInfos].contains(placeId))
    co_await thunks::ApiFetchPlaceInfos(store, networking, {placeId});
  const Shared<PlaceInfoModel> place = store.state()[slices::PlaceInfos].get(placeId);
  if (!place) throw Failure("There is no place " + placeId);
  (void)thunks::ApiFetchGameIcons(store, networking, {place->universeId});
  co_return Done{};
}

Promise<SendingResult> sendTo(kelta::Store& store, const Networking& networking, ConversationId& id,
                              Shared<Conversation> conversation, UniverseId universeId) {
  try {
    if (conversation->serverState == ServerState::NONE)
      id = co_await thunks::StartOneToOneConversation(store, networking, *conversation);
    co_return co_await thunks::SendGameLinkMessage(store, networking, id, universeId);
  } catch (const Failure&) {
    co_return SendingResult::FAILED;
  }
}

}  // namespace

Promise<SendingResult> thunks::SendGame(kelta::Store& store, const Networking& networking, const Analytics& analytics,
                                        Shared<Conversation> conversation, Shared<PlaceInfoModel> place) {
  ConversationId id = conversation->id;
  const int session = HttpCanceller::currentSession();
  const SendingResult result = co_await sendTo(store, networking, id, conversation, place->universeId);
  if (session != HttpCanceller::currentSession()) co_return result;  // the user has left
  if (result != SendingResult::SENT) showFailure(store);
  if (flags::isVuxelShareTargetGameEnabled()) {
    if (result == SendingResult::SENT) {
      shareGameEvents::inviteSent(analytics, shareGameEvents::ButtonName::uniGameDetails,
                                  {.placeId = place->universeRootPlaceId,
                                   .gameId = place->universeId,
                                   .senderId = store.state()[slices::LocalUserId],
                                   .conversationId = id,
                                   .participants = conversation->participants});
    }
    co_return result;
  }
  analytics::Fields fields = {{"uid", store.state()[slices::LocalUserId]}, {"placeid", place->placeId}, {"cid", id}};
  if (result != SendingResult::FAILED) fields.emplace("httpStatus", "200");
  analytics.EventStream.setKVREvent("touch", "clickSendBtnFromGameShareCard", std::move(fields));
  co_return result;
}

const Fetch<Done(std::string)> thunks::FetchSharedGames{"ChatSharedGames", fetchGames};
const Fetch<Done(PlaceId)> thunks::FetchGameToShare{"ChatGameToShare", fetchGameToShare};
const Fetch<Done(ConversationId, UniverseId)> thunks::ShareGame{"ChatShareGame", shareGame};

}  // namespace chat
