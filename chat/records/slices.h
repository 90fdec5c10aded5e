#pragma once

#include <optional>
#include <string>

#include "base/Shared.h"
#include "chat/records/Conversation.h"
#include "chat/records/Notices.h"
#include "chat/records/Route.h"
#include "common/SharedNames.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"
#include "packages/kelta/State.h"

SHARED_NAMES(chat)

namespace chat {

using ConversationMap = immo::Map<ConversationId, Shared<Conversation>>;

struct ChatSettings {
  bool chatEnabled = true;
  bool isActiveChatUser = false;
  bool operator==(const ChatSettings&) const = default;
};

struct Aliases {  // what the local user calls others
  immo::Map<UserId, std::string> byUserId = {};
  immo::Map<UserId, bool> errorsByUserId = {};  // those whose request has failed
  bool hasEverErrored = false;
  bool operator==(const Aliases&) const = default;
};

namespace slices {
extern const kelta::Slice<chat::Location> Location;
extern const kelta::Slice<bool> OpeningConversation;  // one that somebody has asked for is on its way to the screen
extern const kelta::Slice<bool> ToggleChatPaused;     // the chat is not on the screen
extern const kelta::Slice<bool> AppLoaded;            // the first conversations are here

extern const kelta::Slice<ConversationMap> Conversations;
extern const kelta::Slice<bool> OldestConversationIsFetched;  // there are no more
extern const kelta::Slice<int> UnreadConversationCount;       // as the service counts, kept up as messages come

extern const kelta::Slice<chat::Alerts> Alerts;
extern const kelta::Slice<std::optional<ToastModel>> Toast;
extern const kelta::Slice<chat::ChatSettings> ChatSettings;
extern const kelta::Slice<chat::Aliases> Aliases;
extern const kelta::Slice<immo::Map<std::string, std::string>> PlaceThumbnails;  // addresses by image token
}  // namespace slices

// The conversation of the screen that is shown: "" for none.
ConversationId activeConversationId(const kelta::State& state);

// None while the chat is turned off: nobody could read them.
int unreadConversationCount(const kelta::State& state);

}  // namespace chat
