#pragma once

#include <string>

#include "base/Json.h"

namespace site {

// Tells the user's device what has happened, a moment later, as if over the line that the host keeps open:
// notify("ChatNotifications", "NewMessage", {{"ConversationId", 4001}}).
void notify(std::string space, std::string type, Json::Record detail);

}  // namespace site
