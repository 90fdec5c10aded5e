#include <algorithm>

#include "chat/records/actions.h"
#include "chat/records/display.h"
#include "chat/records/slices.h"
#include "chat/sync/changes.h"
#include "chat/sync/thunks.h"
#include "chat/web/requests.h"
#include "common/account/slices.h"
#include "common/http/Networking.h"
#include "common/http/doOnce.h"
#include "common/users/slices.h"
#include "packages/kelta/Store.h"

namespace chat {

namespace {

bool contains(const std::vector<UserId>& users, const UserId& user) {
  return std::ranges::find(users, user) != users.end();
}

// The one that the user has made with these since then; "" for none.
ConversationId newGroupOf(const kelta::State& state, std::vector<UserId> others, const ConversationMap& before) {
  const UserId& localUser = state[slices::LocalUserId];
  others.push_back(localUser);
  for (const auto& [id, conversation] : state[slices::Conversations]) {
    if (!before.contains(id) && conversation->initiator == localUser &&
        std::ranges::is_permutation(conversation->participants, others))
      return id;
  }
  return {};
}

Promise<bool> hasNewGroup(Session& session, std::vector<UserId> others, ConversationMap before) {
  co_await thunks::RefreshConversations(session);
  co_return !newGroupOf(session.state(), std::move(others), before).empty();
}

Promise<ConversationId> startGroup(Session& session, Conversation draft) {
  const Conversation started = co_await requests::StartGroupConversation(session.networking, std::move(draft));
  session.dispatch(actions::ReceivedConversation{started});
  co_return started.id;
}

std::string titleOf(const Session& session, const ConversationId& id) {
  const Shared<Conversation> conversation = session.state()[slices::Conversations].get(id);
  return conversation ? getConversationDisplayTitle(*conversation) : "";
}

Alert removalFailed(const Session& session, const std::string& title, const UserId& userId) {
  const kelta::State state = session.state();
  if (userId == state[slices::LocalUserId]) {
    return newAlert("Feature.Chat.Heading.FailedToLeaveGroup", "Feature.Chat.Message.FailedToLeaveGroup",
                    {{"CONVERSATION_TITLE", title}});
  }
  const Shared<User> user = state[slices::Users].get(userId);
  return newAlert("Feature.Chat.Heading.FailedToRemoveUser", "Feature.Chat.Message.FailedToRemoveUser",
                  {{"CONVERSATION_TITLE", title}, {"USERNAME", user ? user->name : ""}});
}

Promise<Done> remove(Session& session, ConversationId conversationId, UserId userId) {
  const std::string title = titleOf(session, conversationId);  // it may be gone afterwards
  session.dispatch(actions::SetUserLeavingConversation{conversationId, true});
  const actions::SetUserLeavingConversation end{conversationId, false};
  const auto send = [&session, conversationId, userId] {
    return requests::RemoveUserFromConversation(session.networking, conversationId, userId);
  };
  const auto isMade = [userId](const Conversation* conversation) {
    return !conversation || !contains(conversation->participants, userId);
  };
  try {
    co_await carryOut(session, {conversationId, send, isMade});
  } catch (const Failure&) {
    session.dispatch(actions::ShowAlert{removalFailed(session, title, userId)});
    session.dispatch(end);
    throw;
  }
  session.dispatch(end);
  co_return Done{};
}

}  // namespace

Promise<ConversationId> thunks::StartOneToOneConversation(Session& session, Conversation draft) {
  const UserId other = getOtherParticipant(session.state(), draft.participants);
  Conversation started = co_await requests::StartOneToOneConversation(session.networking, other);
  const Shared<User> user = session.state()[slices::Users].get(other);
  if (!started.title && user) started.title = user->name;  // the service tells it when it is asked once more
  session.dispatch(actions::ReceivedConversation{started});
  (void)GetConversations(session, {started.id});
  if (!draft.id.empty()) session.dispatch(actions::RemovedConversation{draft.id});  // it stood in the list
  co_return started.id;
}

Promise<ConversationId> thunks::CreateConversation(Session& session, Conversation draft) {
  if (draft.isOneToOne() || draft.participants.size() == 1)
    co_return co_await StartOneToOneConversation(session, draft);
  const ConversationMap before = session.state()[slices::Conversations];
  const auto isMade = [&session, others = draft.participants, before] { return hasNewGroup(session, others, before); };
  const ConversationId id = co_await doOnce(session, startGroup(session, draft), ConversationId(), isMade);
  co_return id.empty() ? newGroupOf(session.state(), draft.participants, before) : id;
}

Promise<Done> thunks::AddUsersToConversation(Session& session, ConversationId conversationId,
                                             std::vector<UserId> userIds) {
  const auto send = [&session, conversationId, userIds] {
    return requests::AddUsersToConversation(session.networking, conversationId, userIds);
  };
  const auto isMade = [userIds](const Conversation* conversation) {
    return conversation &&
           std::ranges::all_of(userIds, [&](const UserId& user) { return contains(conversation->participants, user); });
  };
  return carryOut(session, {conversationId, send, isMade});
}

Promise<Done> thunks::RemoveUserFromConversation(Session& session, ConversationId conversationId, UserId userId) {
  const Shared<Conversation> conversation = session.state()[slices::Conversations].get(conversationId);
  if (!conversation || conversation->isUserLeaving) return {};
  return remove(session, conversationId, userId);
}

Promise<Done> thunks::RenameGroupConversation(Session& session, ConversationId conversationId, std::string title) {
  const std::string before = titleOf(session, conversationId);
  const auto send = [&session, conversationId, title] {
    return requests::RenameGroupConversation(session.networking, conversationId, title);
  };
  const auto isMade = [before, title](const Conversation* conversation) {  // the service may blot out a word
    return conversation && (before == title || getConversationDisplayTitle(*conversation) != before);
  };
  try {
    co_return co_await carryOut(session, {conversationId, send, isMade});
  } catch (const Refused&) {
    session.dispatch(
        actions::ShowToast{{ToastIDs::GROUP_NAME_MODERATED, "Feature.Chat.Response.ChatNameFullyModerated"}});
    throw;
  } catch (const Failure&) {
    session.dispatch(actions::ShowAlert{newAlert("Feature.Chat.Heading.FailedToRenameConversation",
                                                 "Feature.Chat.Message.FailedToRenameConversation",
                                                 {{"EXISTING_NAME", before}, {"NEW_NAME", title}})});
    throw;
  }
}

}  // namespace chat
