#pragma once

#include <vector>

#include "base/Shared.h"
#include "chat/records/Conversation.h"

namespace chat {

struct ThreadEntry {
  Shared<Message> message = {};
  double time = 0;            // by which it has its place
  bool isSending = false;     // still, or in vain
  bool isAfterPause = false;  // its time stands above it
  bool isFirst = false;       // of what its sender says without a pause
  bool isTyping = false;      // the newest such, of somebody who writes more
  bool isAfterGap = false;    // what was said right before it is not here
  bool operator==(const ThreadEntry&) const = default;
};

using Thread = std::vector<ThreadEntry>;  // as it is read, from the oldest message

Thread threadOf(const Conversation& conversation);

}  // namespace chat
