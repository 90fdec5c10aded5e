#pragma once

#include "common/analytics/Analytics.h"

namespace analytics {

// The app, or a program inside it, stands. The context names the root page of the current route.
inline void appStageLoaded(const EventStream& stream, const std::string& context, const std::string& appStage) {
  stream.setKVREventStream(context, "appStageLoaded", {{"stage", appStage}});
}

}  // namespace analytics
