/*
 * Wraps one shared conversation in an action that carries its own type string.
 */
#pragma once

#include <string_view>

#include "base/Shared.h"

struct Conversation;

namespace actions {

struct ReceivedConversation {
  static constexpr std::string_view type = "ReceivedConversation";
  Shared<Conversation> conversation;
};

}  // namespace actions
