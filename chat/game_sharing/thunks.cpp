#include "chat/game_sharing/thunks.h"

#include <vector>

#include "chat/game_sharing/shareGameEvents.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/sending.h"
#include "chat/web/requests.h"
#include "common/account/slices.h"
#include "common/configuration/Features.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/thumbnails/slices.h"
#include "common/thumbnails/thunks.h"
#include "engine/Engine.h"

namespace chat {

namespace {

void fetchPictures(Session& session, const std::string& sortName) {
  const kelta::State state = session.state();
  std::vector<std::string> tokens;
  for (const GameSortEntry& game : state[slices::GameSortsContents].get(sortName)->entries) {
    const Shared<PlaceInfoModel> place = state[slices::PlaceInfos].get(game.placeId);
    if (place && !place->imageToken.empty() && !state[slices::GameThumbnails].contains(game.universeId))
      tokens.push_back(place->imageToken);
  }
  if (!tokens.empty()) (void)thunks::ApiFetchGameThumbnails(session.store, session.networking, std::move(tokens));
}

Promise<Done> fetchGames(Session& session, std::string sortName) {
  constexpr auto SORTS = Constants::GameSortGroups::GamesSeeAll;
  if (session.state()[slices::NextTokenRefreshTime].get(SORTS) <= engine::current().now())
    co_await thunks::ApiFetchSortTokens(session, SORTS);
  if (session.state()[slices::GameSorts].get(sortName).name.empty()) co_return Done{};  // nothing of that kind
  co_await thunks::ApiFetchGamesData(session, sortName);
  co_return co_await thunks::FetchMissingPlaces(session, sortName);
}

void showFailure(Session& session) {
  session.dispatch(
      actions::ShowToast{{ToastIDs::GAME_NOT_SHAREABLE, "Feature.Chat.ShareGameToChat.FailedToShareTheGame"}});
}

// What fails is offered again where it was chosen.
Promise<Sending> send(Session& session, ConversationId conversationId, UniverseId universeId) {
  const Sending sending = co_await thunks::SendGameLinkMessage(session, conversationId, universeId);
  if (sending.result != SendingResult::SENT) forgetRefused(session, conversationId, universeId);
  co_return sending;
}

Promise<Done> shareGame(Session& session, ConversationId conversationId, UniverseId universeId) {
  if ((co_await send(session, conversationId, universeId)).result != SendingResult::SENT) {
    showFailure(session);
    throw Refused();
  }
  const kelta::State state = session.state();
  const Route* const shown = state[slices::Location].current();
  if (shown && *shown == Route{Intent::BrowseGames, {.conversationId = conversationId}})
    session.dispatch(actions::RemoveRoute{Intent::BrowseGames});  // the person may have gone elsewhere meanwhile
  co_return Done{};
}

Promise<Done> fetchGameToShare(Session& session, PlaceId placeId) {
  if (!session.state()[slices::AppLoaded]) co_await thunks::FetchChatData(session);
  if (!session.state()[slices::PlaceInfos].contains(placeId))
    co_await thunks::ApiFetchPlaceInfos(session.store, session.networking, {placeId});
  const Shared<PlaceInfoModel> place = session.state()[slices::PlaceInfos].get(placeId);
  if (!place) throw Failure("There is no place " + placeId);
  (void)thunks::ApiFetchGameIcons(session.store, session.networking, {place->universeId});
  co_return Done{};
}

Promise<Sending> sendTo(Session& session, ConversationId& id, Shared<Conversation> conversation,
                        UniverseId universeId) {
  try {
    if (conversation->serverState == ServerState::NONE)
      id = co_await thunks::StartOneToOneConversation(session, *conversation);
    co_return co_await send(session, id, universeId);
  } catch (const Failure&) {
    co_return {};
  }
}

}  // namespace

bool thunks::isShareGameChatThumbnailMigrated() {
  return flags::isShareGameChatThumbnailMigrated() && flags::UseNewThumbnailsAPI();
}

Promise<Done> thunks::FetchMissingPlaces(Session& session, std::string sortName) {
  const kelta::State state = session.state();
  std::vector<PlaceId> unknown;
  for (const GameSortEntry& game : state[slices::GameSortsContents].get(sortName)->entries) {
    if (!state[slices::PlaceInfos].contains(game.placeId)) unknown.push_back(game.placeId);
  }
  if (!unknown.empty()) co_await thunks::ApiFetchPlaceInfos(session.store, session.networking, std::move(unknown));
  if (!thunks::isShareGameChatThumbnailMigrated()) fetchPictures(session, sortName);
  co_return Done{};
}

Promise<SendingResult> thunks::SendGame(Session& session, const Analytics& analytics, Shared<Conversation> conversation,
                                        Shared<PlaceInfoModel> place) {
  ConversationId id = conversation->id;
  const auto [result, status] = co_await sendTo(session, id, conversation, place->universeId);
  if (result != SendingResult::SENT) showFailure(session);
  if (flags::isVuxelShareTargetGameEnabled()) {
    if (result == SendingResult::SENT) {
      shareGameEvents::inviteSent(analytics, shareGameEvents::ButtonName::uniGameDetails,
                                  {.placeId = place->universeRootPlaceId,
                                   .gameId = place->universeId,
                                   .senderId = session.state()[slices::LocalUserId],
                                   .conversationId = id,
                                   .participants = conversation->participants});
    }
    co_return result;
  }
  analytics::Fields fields = {{"uid", session.state()[slices::LocalUserId]}, {"placeid", place->placeId}, {"cid", id}};
  if (status) fields.emplace("httpStatus", std::to_string(*status));
  analytics.EventStream.setKVREvent("touch", "clickSendBtnFromGameShareCard", std::move(fields));
  co_return result;
}

const Fetch<Done(Session&, std::string)> thunks::FetchSharedGames{"ChatSharedGames", fetchGames};
const Fetch<Done(Session&, PlaceId)> thunks::FetchGameToShare{"ChatGameToShare", fetchGameToShare};
const Fetch<Done(Session&, ConversationId, UniverseId)> thunks::ShareGame{"ChatShareGame", shareGame};

}  // namespace chat
