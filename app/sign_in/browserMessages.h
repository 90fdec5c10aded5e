#pragma once

#include "base/Json.h"

namespace app {

// What a page in the host's web view tells when it wants the app to go elsewhere: `feature` names where to. Null for
// any other message.
Json navigationAskedFor(const std::string& message);

}  // namespace app
