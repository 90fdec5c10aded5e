#include "chat/records/actions.h"
#include "chat/records/display.h"
#include "chat/records/slices.h"
#include "chat/sync/thunks.h"
#include "chat/web/requests.h"
#include "common/account/slices.h"
#include "common/users/slices.h"
#include "packages/kelta/Store.h"

namespace chat {

namespace {

std::string titleOf(const kelta::Store& store, const ConversationId& id) {
  const Shared<Conversation> conversation = store.state()[slices::Conversations].get(id);
  return conversation ? getConversationDisplayTitle(*conversation) : "";
}

Alert removalFailed(const kelta::Store& store, const std::string& title, const UserId& userId) {
  const kelta::State state = store.state();
  if (userId == state[slices::LocalUserId]) {
    return newAlert("Feature.Chat.Heading.FailedToLeaveGroup", "Feature.Chat.Message.FailedToLeaveGroup",
                    {{"CONVERSATION_TITLE", title}});
  }
  const Shared<User> user = state[slices::Users].get(userId);
  return newAlert("Feature.Chat.Heading.FailedToRemoveUser", "Feature.Chat.Message.FailedToRemoveUser",
                  {{"CONVERSATION_TITLE", title}, {"USERNAME", user ? user->name : ""}});
}

Promise<Done> remove(kelta::Store& store, const Networking& networking, ConversationId conversationId, UserId userId) {
  const std::string title = titleOf(store, conversationId);  // it may be gone afterwards
  store.dispatch(actions::SetUserLeavingConversation{conversationId, true});
  const actions::SetUserLeavingConversation end{conversationId, false};
  try {
    co_await requests::RemoveUserFromConversation(networking, conversationId, userId);
  } catch (const Failure&) {
    store.dispatch(actions::ShowAlert{removalFailed(store, title, userId)});
    store.dispatch(end);
    throw;
  }
  store.dispatch(end);
  co_return Done{};
}

}  // namespace

Promise<ConversationId> thunks::StartOneToOneConversation(kelta::Store& store, const Networking& networking,
                                                          Conversation draft) {
  const UserId other = getOtherParticipant(store.state(), draft.participants);
  const Conversation started = co_await requests::StartOneToOneConversation(networking, other);
  co_await GetConversations(store, networking, {started.id});
  if (!draft.id.empty()) store.dispatch(actions::RemovedConversation{draft.id});  // it stood in the list
  co_return started.id;
}

Promise<ConversationId> thunks::CreateConversation(kelta::Store& store, const Networking& networking,
                                                   Conversation draft) {
  if (draft.participants.size() == 1) co_return co_await StartOneToOneConversation(store, networking, draft);
  const Conversation conversation = co_await requests::StartGroupConversation(networking, draft);
  store.dispatch(actions::ReceivedConversation{conversation});
  co_return conversation.id;
}

Promise<Done> thunks::AddUsersToConversation(kelta::Store&, const Networking& networking, ConversationId conversationId,
                                             std::vector<UserId> userIds) {
  return requests::AddUsersToConversation(networking, conversationId, std::move(userIds));
}

Promise<Done> thunks::RemoveUserFromConversation(kelta::Store& store, const Networking& networking,
                                                 ConversationId conversationId, UserId userId) {
  const Shared<Conversation> conversation = store.state()[slices::Conversations].get(conversationId);
  if (!conversation || conversation->isUserLeaving) return {};
  return remove(store, networking, conversationId, userId);
}

Promise<Done> thunks::RenameGroupConversation(kelta::Store& store, const Networking& networking,
                                              ConversationId conversationId, std::string title) {
  const std::string before = titleOf(store, conversationId);
  try {
    co_return co_await requests::RenameGroupConversation(networking, conversationId, title);
  } catch (const Refused&) {
    store.dispatch(
        actions::ShowToast{{ToastIDs::GROUP_NAME_MODERATED, "Feature.Chat.Response.ChatNameFullyModerated"}});
    throw;
  } catch (const Failure&) {
    store.dispatch(actions::ShowAlert{newAlert("Feature.Chat.Heading.FailedToRenameConversation",
                                               "Feature.Chat.Message.FailedToRenameConversation",
                                               {{"EXISTING_NAME", before}, {"NEW_NAME", title}})});
    throw;
  }
}

}  // namespace chat
