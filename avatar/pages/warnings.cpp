#include "avatar/pages/warnings.h"

#include "avatar/pages/slices.h"
#include "common/events/ConnectionState.h"

namespace avatar {

const char* limitOfR6(const kelta::State& state) {
  const Shared<Avatar>& avatar = state[slices::Avatar];
  if (!avatar || *avatar->type != RigType::R6) return nullptr;
  const PageTable table = runningTable();
  const bool isClassic = table == PageTable::Classic;
  switch (openCategory(state, table).type) {
    case PageType::Animation:
      return isClassic ? "Feature.Avatar.Message.AnimationsWarning" : "Feature.Avatar.Message.R6AnimationError";
    case PageType::BodyStyle:
      return isClassic ? "Feature.Avatar.Message.ScalingWarning" : "Feature.Avatar.Message.R6BodyScaleError";
    case PageType::Emotes: return isClassic ? nullptr : "Feature.Avatar.Message.R6EmotesError";
    default: return nullptr;
  }
}

const char* warningOf(const kelta::State& state) {
  if (!state[slices::ConnectionState]) return "Feature.Avatar.Message.NoNetworkConnection";
  return limitOfR6(state);
}

}  // namespace avatar
