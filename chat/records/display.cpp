#include "chat/records/display.h"

#include <algorithm>

#include "base/Sorted.h"
#include "base/Text.h"
#include "chat/records/slices.h"
#include "common/account/slices.h"
#include "common/users/slices.h"
#include "packages/kelta/State.h"

namespace chat {

std::string getConversationDisplayTitle(const Conversation& conversation) {
  std::string title = conversation.title ? *conversation.title : conversation.titleForViewer.value_or("");
  std::erase(title, '\n');
  return title;
}

UserId getOtherParticipant(const kelta::State& state, const std::vector<UserId>& participants) {
  const UserId& localUser = state[slices::LocalUserId];
  const auto other = std::ranges::find_if(participants, [&](const UserId& user) { return user != localUser; });
  return other == participants.end() ? UserId() : *other;
}

std::string getDisplayAlias(const kelta::State& state, const UserId& userId) {
  const std::string* const alias = state[slices::Aliases].byUserId.find(userId);
  return alias ? "(" + *alias + ")" : "";
}

std::string getConversationDisplayAlias(const kelta::State& state, const Conversation& conversation) {
  if (!conversation.isOneToOne()) return {};
  return getDisplayAlias(state, getOtherParticipant(state, conversation.participants));
}

Shared<User> getConversationDisplayUser(const kelta::State& state, const Conversation& conversation) {
  if (!conversation.isOneToOne()) return nullptr;
  return state[slices::Users].get(getOtherParticipant(state, conversation.participants));
}

bool presenceSortComparator(const PresenceEntry& a, const PresenceEntry& b) {
  const auto weight = [](const PresenceEntry& entry) {
    switch (*entry.presence) {
      case PresenceType::IN_GAME: return 3;
      case PresenceType::ONLINE: return 2;
      case PresenceType::IN_FORGEWELL: return 1;
      case PresenceType::OFFLINE: break;
    }
    return 0;
  };
  const bool differs = a.presence && b.presence && weight(a) != weight(b);
  return differs ? weight(a) > weight(b) : a.titleText < b.titleText;
}

std::vector<Shared<User>> knownUsers(const kelta::State& state, const std::vector<UserId>& ids) {
  std::vector<Shared<User>> users;
  for (const UserId& id : ids) {
    if (const Shared<User> user = state[slices::Users].get(id)) users.push_back(user);
  }
  return users;
}

std::vector<Shared<User>> sortedByPresence(std::vector<Shared<User>> people) {
  const auto entryOf = [](const Shared<User>& user) {
    return PresenceEntry{lowered(user->name), user->presence.value_or(PresenceType::OFFLINE)};
  };
  return sorted(std::move(people), [&](const Shared<User>& a, const Shared<User>& b) {
    return presenceSortComparator(entryOf(a), entryOf(b));
  });
}

}  // namespace chat
