#pragma once

#include <string_view>

#include "common/analytics/Analytics.h"

namespace app {

// A card of the Games page was held until its game is about to start; it has started; or it can't, and why.
void reportQuickGameLaunchEntry(const analytics::EventStream& stream);
void reportQuickGameLaunchSuccess(const analytics::EventStream& stream);
void reportQuickGameLaunchFailed(const analytics::EventStream& stream, std::string_view reason);

}  // namespace app
