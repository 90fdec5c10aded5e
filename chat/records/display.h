#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/Shared.h"
#include "chat/records/Conversation.h"
#include "common/users/User.h"

namespace kelta {
class State;
}

namespace chat {

std::string getConversationDisplayTitle(const Conversation& conversation);  // in one line

// The first participant who is not the local user; "" for none.
UserId getOtherParticipant(const kelta::State& state, const std::vector<UserId>& participants);
// What the local user calls somebody, "(Bob)"; "" where there is no such name.
std::string getDisplayAlias(const kelta::State& state, const UserId& userId);
// What the local user calls the other one, "(Bob)". "" for a group, and for who has no such name.
std::string getConversationDisplayAlias(const kelta::State& state, const Conversation& conversation);
// The other one, whose presence the conversation shows: `presencePicture`, `userPresenceToText`. Null for a group.
Shared<User> getConversationDisplayUser(const kelta::State& state, const Conversation& conversation);

struct PresenceEntry {  // of a list of people
  std::string titleText = {};
  std::optional<PresenceType> presence = {};
  bool operator==(const PresenceEntry&) const = default;
};
// For `sorted`: those in a game first, those away last, each by their titles. Entries without a presence can go round
// in a circle.
bool presenceSortComparator(const PresenceEntry& a, const PresenceEntry& b);
std::vector<Shared<User>> knownUsers(const kelta::State& state,
                                     const std::vector<UserId>& ids);          // leaves out the others
std::vector<Shared<User>> sortedByPresence(std::vector<Shared<User>> people);  // those of whom nothing is known as away

}  // namespace chat
