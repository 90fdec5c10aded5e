#include "chat/web/requests.h"

#include <algorithm>
#include <set>

#include "base/Text.h"
#include "chat/web/HttpDebug.h"
#include "common/configuration/Config.h"
#include "common/games/GameSort.h"
#include "common/games/GameSorts.h"
#include "common/http/Networking.h"
#include "common/http/Reply.h"
#include "common/http/Url.h"
#include "engine/Tasks.h"

namespace chat {

namespace {

// At once, or later where a developer wants a slow site.
Promise<HttpResponse> send(const Networking& networking, std::string url, std::string method = "GET",
                           RequestOptions options = {}) {
  if (Config::General::HttpDelay) {
    const int session = HttpCanceller::currentSession();
    const auto [least, most] = *Config::General::HttpDelay;
    co_await wait(static_cast<double>(engine::random(least, most)) / 1000);
    if (session != HttpCanceller::currentSession()) throw Failure("Whoever asked has logged out");
  }
  co_return co_await networking.request(std::move(url), std::move(method), std::move(options));
}

Promise<Json> ask(const Networking& networking, std::string call, std::string method, RequestOptions options = {}) {
  const std::string url = Url().CHAT_URL + "/" + call;
  const Promise<HttpResponse> request = send(networking, url, method, options);
  if (Config::UniChat::Debug) httpDebug().follow(method, url, options.postBody.value_or(""), request);
  const HttpResponse response = co_await request;
  co_return response.responseBody;
}

Promise<Json> get(const Networking& networking, std::string call, QueryParameters query = {}) {
  return ask(networking, call + "?" + makeQueryString(query), "GET");
}

Promise<Json> post(const Networking& networking, std::string call, Json body) {
  return ask(networking, std::move(call), "POST", {.postBody = body.dump(), .maxRetryCount = 0, .mayBeEmpty = true});
}

Promise<Json> postForResult(const Networking& networking, std::string call, Json body) {
  Json reply = co_await post(networking, std::move(call), std::move(body));
  if (textIn(reply, "resultType") != "Success") throw Refused();
  co_return reply;
}

ConversationPage pageIn(const Json& list) {
  ConversationPage page{.conversations = recordsIn(list, &Conversation::fromWeb)};
  std::set<UserId> known;
  for (const Json& conversation : list.items()) {
    for (const Json& person : conversation["participants"].items()) {
      const auto id = person["targetId"].id();
      if (id && known.insert(*id).second)
        page.people.push_back(User::fromData(*id, person["name"].text().value_or(""), false));
    }
  }
  return page;
}

Json numbers(const std::vector<UserId>& ids) {
  Json::List list;
  for (const UserId& id : ids) {
    if (const auto number = toNumber<std::int64_t>(id)) list.emplace_back(*number);
  }
  return list;
}

}  // namespace

Promise<ConversationPage> requests::GetUserConversations(const Networking& networking, int pageNumber, int pageSize) {
  const Json list =
      co_await get(networking, "get-user-conversations", {{"pageNumber", pageNumber}, {"pageSize", pageSize}});
  ConversationPage page = pageIn(list);
  page.isLast = static_cast<int>(list.items().size()) < pageSize;
  co_return page;
}

Promise<ConversationPage> requests::GetConversations(const Networking& networking,
                                                     std::vector<ConversationId> conversationIds) {
  co_return pageIn(co_await get(networking, "get-conversations", {{"conversationIds", conversationIds}}));
}

Promise<std::vector<Message>> requests::GetLatestMessages(const Networking& networking,
                                                          std::vector<ConversationId> conversationIds) {
  const Json list =
      co_await get(networking, "multi-get-latest-messages", {{"conversationIds", conversationIds}, {"pageSize", 1}});
  co_return recordsIn(list, [](const Json& entry) {
    const Json::List& messages = entry["chatMessages"].items();
    if (messages.empty()) throw JsonError("Nobody has written anything");
    return Message::fromWeb(messages.front(), idIn(entry, "conversationId"));
  });
}

Promise<MessagePage> requests::GetMessages(const Networking& networking, ConversationId conversationId, int pageSize,
                                           MessageId olderThan) {
  const std::optional<std::string> start = olderThan.empty() ? std::nullopt : std::optional<std::string>(olderThan);
  const Json list =
      co_await get(networking, "get-messages",
                   {{"conversationId", conversationId}, {"pageSize", pageSize}, {"exclusiveStartMessageId", start}});
  MessagePage page{.messages =
                       recordsIn(list, [&](const Json& entry) { return Message::fromWeb(entry, conversationId); })};
  page.isLast = static_cast<int>(list.items().size()) < pageSize;
  for (std::size_t i = 1; i < page.messages.size(); ++i) page.messages[i - 1].previousMessageId = page.messages[i].id;
  co_return page;
}

Promise<int> requests::GetUnreadConversationCount(const Networking& networking) {
  const Json reply = co_await get(networking, "get-unread-conversation-count");
  const auto count = reply["count"].integer();
  if (!count) throw JsonError("The reply has no count");
  co_return static_cast<int>(*count);
}

Promise<ChatSettingsReply> requests::GetChatSettings(const Networking& networking) {
  const Json reply = co_await get(networking, "chat-settings");
  co_return ChatSettingsReply{reply["chatEnabled"].boolean(), reply["isActiveChatUser"].boolean()};
}

Promise<std::string> requests::GetUserName(const Networking& networking, UserId userId) {
  const HttpResponse response = co_await send(networking, Url().API_URL + "users/" + encodeUri(userId));
  co_return textIn(response.responseBody, "Username");
}

Promise<Conversation> requests::StartOneToOneConversation(const Networking& networking, UserId userId) {
  const Json reply = co_await postForResult(networking, "start-one-to-one-conversation",
                                            Json::record({{"participantuserId", userId}}));  // the service's spelling
  co_return Conversation::fromWeb(reply["conversation"]);
}

Promise<Conversation> requests::StartGroupConversation(const Networking& networking, Conversation draft) {
  const Json reply = co_await postForResult(
      networking, "start-group-conversation",
      Json::record({{"participantUserIds", numbers(draft.participants)}, {"title", draft.title}}));
  co_return Conversation::fromWeb(reply["conversation"]);
}

Promise<Done> requests::AddUsersToConversation(const Networking& networking, ConversationId conversationId,
                                               std::vector<UserId> userIds) {
  co_await postForResult(
      networking, "add-to-conversation",
      Json::record({{"participantUserIds", Json::list(userIds)}, {"conversationId", conversationId}}));
  co_return Done{};
}

Promise<Done> requests::RemoveUserFromConversation(const Networking& networking, ConversationId conversationId,
                                                   UserId userId) {
  co_await post(networking, "remove-from-conversation",
                Json::record({{"participantUserId", userId}, {"conversationId", conversationId}}));
  co_return Done{};
}

Promise<Done> requests::RenameGroupConversation(const Networking& networking, ConversationId conversationId,
                                                std::string title) {
  co_await postForResult(networking, "rename-group-conversation",
                         Json::record({{"conversationId", conversationId}, {"newTitle", title}}));
  co_return Done{};
}

Promise<Done> requests::PinGame(const Networking& networking, ConversationId conversationId, UniverseId universeId) {
  co_await post(networking, "set-conversation-universe",
                Json::record({{"conversationId", conversationId}, {"universeId", universeId}}));
  co_return Done{};
}

Promise<Done> requests::UnpinGame(const Networking& networking, ConversationId conversationId) {
  co_await post(networking, "reset-conversation-universe", Json::record({{"conversationId", conversationId}}));
  co_return Done{};
}

Promise<Done> requests::PostTypingStatus(const Networking& networking, ConversationId conversationId, bool isTyping) {
  co_await post(networking, "update-user-typing-status",
                Json::record({{"conversationId", conversationId}, {"isTyping", isTyping}}));
  co_return Done{};
}

Promise<Done> requests::MarkAsRead(const Networking& networking, ConversationId conversationId,
                                   MessageId endMessageId) {
  co_await post(networking, "mark-as-read",
                Json::record({{"conversationId", conversationId}, {"endMessageId", endMessageId}}));
  co_return Done{};
}

Promise<std::vector<PlaceId>> requests::GetMostRecentlyPlayedGames(const Networking& networking) {
  const std::string games = Url().GAME_URL + "v1/games/";
  const std::string group(Constants::ApiUsedForSorts(Constants::GameSortGroups::HomeGames));
  const HttpResponse sorts = co_await send(networking, games + "sorts?model.gameSortsContext=" + group);
  const std::vector<GameSort> known = recordsIn(sorts.responseBody["sorts"], GameSort::fromJsonData);
  const auto recent = std::ranges::find(known, "MyRecent", &GameSort::name);
  if (recent == known.end()) throw Failure("There is no sort of the games played last");
  const HttpResponse list = co_await send(networking, games + "list?model.sortToken=" + recent->token);
  co_return recordsIn(list.responseBody["games"], [](const Json& game) { return PlaceId(idIn(game, "placeId")); });
}

}  // namespace chat
