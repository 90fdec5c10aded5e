#pragma once

#include "base/Json.h"

namespace app {

// What a page of the site in the host's web view tells when it wants the app to go elsewhere: `feature` names where to.
// Null for any other message, and for what a page from elsewhere says.
Json navigationAskedFor(const std::string& message, const std::string& origin);

}  // namespace app
