#pragma once

#include <vector>

#include "base/Shared.h"
#include "chat/records/Conversation.h"

namespace chat {

struct ThreadEntry {
  Shared<Message> message = {};
  bool isSending = false;     // still, or in vain
  bool isAfterPause = false;  // its time stands above it
  bool isFirst = false;       // of what its sender says without a pause
  bool operator==(const ThreadEntry&) const = default;
};

// A conversation's messages as they are read, from the oldest. What lies beyond the newest gap is left out until that
// is filled.
std::vector<ThreadEntry> threadOf(const Conversation& conversation);

}  // namespace chat
