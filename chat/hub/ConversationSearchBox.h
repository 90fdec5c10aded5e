#pragma once

#include <string>

#include "packages/vuxel/Component.h"

namespace chat {

// Fills the hub's bar while one looks for a conversation. It takes the focus, and closes once that is lost without a
// word. While rendering.
vuxel::Element ConversationSearchBox(Callback<void(const std::string& text)> onChanged, Callback<void()> onClosed);

}  // namespace chat
