#pragma once

#include "packages/vuxel/Element.h"

namespace chat {

// What the hub shows in place of conversations. Each fills its parent.
vuxel::Element ChatLoadingIndicator();
vuxel::Element NoFriendsIndicator();
vuxel::Element ChatDisabledIndicator();  // leads to the settings that turn the chat on

}  // namespace chat
