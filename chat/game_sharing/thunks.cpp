#include "chat/game_sharing/thunks.h"

#include <vector>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/sending.h"
#include "chat/web/requests.h"
#include "common/chat/requests.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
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

Promise<Done> shareGame(kelta::Store& store, const Networking& networking, ConversationId conversationId,
                        UniverseId universeId) {
  const auto result = co_await post(store, networking, conversationId, universeId).outcome();
  const kelta::State state = store.state();
  const Route* const shown = state[slices::Location].current();
  if (!result.isSuccess()) {
    store.dispatch(
        actions::ShowToast{{ToastIDs::GAME_NOT_SHAREABLE, "Feature.Chat.ShareGameToChat.FailedToShareTheGame"}});
  } else if (shown && *shown == Route{Intent::BrowseGames, {.conversationId = conversationId}}) {
    store.dispatch(actions::RemoveRoute{Intent::BrowseGames});  // the person may have gone elsewhere meanwhile
  }
  co_return result.unwrap();
}

}  // namespace

const Fetch<Done(std::string)> thunks::FetchSharedGames{"ChatSharedGames", fetchGames};
const Fetch<Done(ConversationId, UniverseId)> thunks::ShareGame{"ChatShareGame", shareGame};

}  // namespace chat
