#include <algorithm>
#include <map>

#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "chat/sync/changes.h"
#include "chat/sync/slices.h"
#include "chat/sync/thunks.h"
#include "chat/web/requests.h"
#include "common/configuration/Features.h"
#include "common/games/requests.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/http/askAnew.h"
#include "common/thumbnails/requests.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "packages/kelta/Store.h"

namespace chat {

namespace {

// The pinned game itself changes for everybody at once: when the service tells of it.
Promise<Done> pin(Session& session, ConversationId conversationId, UniverseId universeId) {  // "": none
  const bool isPinning = !universeId.empty();
  const auto send = [&session, conversationId, universeId, isPinning] {
    return isPinning ? requests::PinGame(session.networking, conversationId, universeId)
                     : requests::UnpinGame(session.networking, conversationId);
  };
  const auto isMade = [universeId](const Conversation* conversation) {
    return conversation && conversation->pinnedGame.universeId == universeId;
  };
  try {
    co_return co_await carryOut(session, {conversationId, send, isMade});
  } catch (const Failure&) {
    session.dispatch(
        actions::ShowToast{isPinning ? ToastModel{ToastIDs::PIN_GAME_FAILED, "Feature.Chat.Message.PinFailed"}
                                     : ToastModel{ToastIDs::UNPIN_GAME_FAILED, "Feature.Chat.Message.UnpinFailed"}});
    throw;
  }
}

// What somebody wants a conversation to have last.
struct Wish {
  UniverseId universeId;
  Promise<Done> pinning;
  bool isUnderWay() const { return pinning.task(); }
};

Wish& wishFor(const ConversationId& id) { return engine::local<std::map<ConversationId, Wish>>()[id]; }

// The changes of a conversation take turns, so the last wish wins. A second tap is no other one.
Promise<Done> wish(Session& session, ConversationId conversationId, UniverseId universeId) {
  Wish& last = wishFor(conversationId);
  if (!last.isUnderWay() || last.universeId != universeId)
    last = {universeId, pin(session, conversationId, universeId)};
  return last.pinning;
}

Promise<Done> askForThumbnail(Session& session, std::string imageToken, int width, int height) {
  constexpr int TRIES = 3;
  std::string image;
  for (int i = 1; i <= TRIES && image.empty(); ++i) {
    const Json::List records = co_await requests::GamesGetThumbnails(session.networking, {imageToken}, height, width);
    if (!records.empty() && records.front()["final"].boolean() == true) {
      const char* const field = flags::UniChatGetPlaceThumbnailUseCdnUrl() ? "cdnUrl" : "url";
      image = records.front()[field].text().value_or("");
      break;
    }
    if (i < TRIES) co_await wait(2 * i);
  }
  session.dispatch(actions::ReceivedPlaceThumbnail{imageToken, image});
  co_return Done{};
}

Promise<Done> fetchThumbnail(Session& session, std::string imageToken, int width, int height) {
  co_await insist(session, [=, &session] { return askForThumbnail(session, imageToken, width, height); });
  if (!session.state()[slices::PlaceThumbnails].contains(imageToken))  // it was refused
    session.dispatch(actions::ReceivedPlaceThumbnail{imageToken, ""});
  co_return Done{};
}

Promise<Done> askForPlace(Session& session, PlaceId placeId) {
  co_await thunks::ApiFetchPlaceInfos(session.store, session.networking, {placeId});
  co_return Done{};
}

Promise<Done> fetchPlaceInfo(Session& session, PlaceId placeId) {
  return insist(session, [&session, placeId] { return askForPlace(session, placeId); });
}

Promise<Done> fetchRecentGames(Session& session) {
  MostRecentlyPlayedGames result{.games = co_await requests::GetMostRecentlyPlayedGames(session.networking)};
  for (const PlaceId& placeId : result.games) {
    if (!session.state()[slices::PlaceInfos].contains(placeId))
      co_await thunks::ApiFetchPlaceInfos(session.store, session.networking, {placeId});
    const Shared<PlaceInfoModel> place = session.state()[slices::PlaceInfos].get(placeId);
    if (!place || place->isPlayable != true) continue;
    result.playableGamePlaceId = placeId;
    break;
  }
  session.dispatch(actions::SetMostRecentlyPlayedGames{std::move(result)});
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&, std::string, int, int)> thunks::GetPlaceThumbnail{"ChatPlaceThumbnail", fetchThumbnail};
const Fetch<Done(Session&, PlaceId)> thunks::GetPlaceInfo{"ChatPlaceInfo", fetchPlaceInfo};
const Fetch<Done(Session&)> thunks::GetMostRecentlyPlayedGames{"ChatRecentGames", fetchRecentGames};

Promise<Done> thunks::PinGame(Session& session, ConversationId conversationId, UniverseId universeId) {
  if (universeId.empty()) return {};  // the game is not known yet
  const Shared<Conversation> conversation = session.state()[slices::Conversations].get(conversationId);
  const bool isPinned = conversation && conversation->pinnedGame.universeId == universeId;
  if (!isPinned || wishFor(conversationId).isUnderWay()) return wish(session, conversationId, universeId);
  session.dispatch(actions::ShowToast{{ToastIDs::PIN_PINNED_GAME, "Feature.Chat.Message.AlreadyPinnedGame"}});
  return {};
}

Promise<Done> thunks::UnpinGame(Session& session, ConversationId conversationId) {
  return wish(session, conversationId, {});
}

}  // namespace chat
