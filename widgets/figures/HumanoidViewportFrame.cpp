#include "widgets/figures/HumanoidViewportFrame.h"

#include "common/http/RetryPause.h"
#include "engine/Engine.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"
#include "packages/loggard/Logging.h"
#include "widgets/figures/AvatarViewportFrame.h"

namespace widgets {

using namespace vuxel;

void HumanoidViewportFrame::didUpdate(const Props& previous, const HumanoidViewportFrameState&) {
  if (props.humanoidDescription != previous.humanoidDescription || props.loadRigType != previous.loadRigType)
    run(build());
}

void HumanoidViewportFrame::destroy() {
  if (state.model) state.model->destroy();
}

Promise<Done> HumanoidViewportFrame::build() {
  const auto turn = _builds.begin();
  destroy();
  setState(&HumanoidViewportFrameState::model, ObjectRef());
  if (!props.humanoidDescription) co_return Done{};
  engine::Avatars& avatars = engine::current().scene().avatars;
  try {
    for (RetryPauses pauses; turn.isCurrent(); co_await pauses.next()) {  // what could not be had may come yet
      const ObjectRef model = co_await avatars.buildAvatar(*props.humanoidDescription, props.loadRigType);
      if (!turn.isCurrent()) break;
      const engine::Avatars::Dressed& dressed = *avatars.dressed(*model);
      if (!state.model || dressed.missing != avatars.dressed(*state.model)->missing) {
        engine::rebuildJoints(*model);
        destroy();
        setState(&HumanoidViewportFrameState::model, model);
      }
      if (!dressed.isWorthAnotherTry) break;
    }
  } catch (const Failure& failure) {
    Logging::warn(std::string("Cannot load model from humanoidDescription, reason: ") + failure.what());
  }
  co_return Done{};
}

Element HumanoidViewportFrame::render() {
  return make<AvatarViewportFrame>({.model = state.model,
                                    .animations = props.animations,
                                    .pauseAnimations = props.pauseAnimations,
                                    .move = props.move,
                                    .cameraTurn = props.cameraTurn,
                                    .topOffsetScale = props.topOffsetScale,
                                    .bottomOffsetScale = props.bottomOffsetScale,
                                    .attributes = props.attributes});
}

}  // namespace widgets
