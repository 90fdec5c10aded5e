/*
 * Turns each kind of chat request into a path and a JSON body, which post sends as one POST to the
 * chat service. The public functions hand back the promise of the raw reply, and the caller has to
 * read from it how the request ended.
 */
#include "common/chat/requests.h"

#include "common/http/Url.h"

namespace {

// Nobody shall read a message twice.
Promise<HttpResponse> post(const Networking& networking, std::string path, Json body) {
  // Path and body are taken by value so that the coroutine's own frame holds them; networking is
  // only a reference and must outlive the request.
  co_return co_await networking.request(Url().CHAT_URL + path, "POST", {.postBody = body.dump(), .isOnceOnly = true});
}

// An empty list leaves the key out of the body instead of sending an empty array.
Json withDecorators(Json body, const std::vector<std::string>& decorators) {
  if (!decorators.empty()) body.set("decorators", Json::list(decorators));
  return body;
}

}  // namespace

namespace requests {

Promise<HttpResponse> ChatSendMessage(const Networking& networking, ConversationId conversationId,
                                      std::string messageText, std::vector<std::string> decorators) {
  return post(networking, "/send-message",
              withDecorators(Json::record({{"conversationId", conversationId}, {"message", messageText}}), decorators));
}

Promise<HttpResponse> ChatSendGameLinkMessage(const Networking& networking, ConversationId conversationId,
                                              UniverseId universeId, std::vector<std::string> decorators) {
  // This is no coroutine, so a missing id throws at the call itself, before anything is sent, and
  // not through the promise.
  if (conversationId.empty()) throw Error("conversationId is required");
  if (universeId.empty()) throw Error("universeId is required");
  return post(
      networking, "/send-game-link-message",
      withDecorators(Json::record({{"conversationId", conversationId}, {"universeId", universeId}}), decorators));
}

Promise<HttpResponse> ChatStartOneToOneConversation(const Networking& networking, UserId userId) {
  return post(networking, "/start-one-to-one-conversation",
              Json::record({{"participantuserId", userId}}));  // the service's spelling
}

}  // namespace requests
