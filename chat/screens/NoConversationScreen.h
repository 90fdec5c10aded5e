#pragma once

#include "packages/vuxel/Element.h"

namespace chat {

// Fills a tablet's right pane while no conversation is open there.
vuxel::Element NoConversationScreen();

}  // namespace chat
