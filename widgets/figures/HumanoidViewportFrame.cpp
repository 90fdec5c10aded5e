#include "widgets/figures/HumanoidViewportFrame.h"

#include <cmath>
#include <numbers>

#include "engine/Engine.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"
#include "packages/loggard/Logging.h"

namespace widgets {

using namespace vuxel;

void HumanoidViewportFrame::didUpdate(const Props& previous, const NoState&) {
  if (props.humanoidDescription != previous.humanoidDescription || props.loadRigType != previous.loadRigType)
    run(build());
}

void HumanoidViewportFrame::clear() {
  if (_model) _model->destroy();
  if (_camera) _camera->destroy();
}

Promise<Done> HumanoidViewportFrame::build() {
  constexpr double FIELD_OF_VIEW = 70;
  const Newest::Turn turn = _newest.begin();
  clear();
  if (!props.humanoidDescription) co_return Done{};
  try {
    const ObjectRef model =
        co_await engine::current().scene().avatars.buildAvatar(*props.humanoidDescription, props.loadRigType);
    if (!turn.isCurrent() || !_view) co_return Done{};
    _model = model;
  } catch (const Failure& failure) {
    Logging::warn(std::string("Cannot load model from humanoidDescription, reason: ") + failure.what());
    co_return Done{};
  }
  engine::rebuildJoints(*_model);
  _model->setParent(&*_view);
  const engine::Extents all = engine::extents(*_model);
  const double height = all.size.y * (1 + props.topOffsetScale + props.bottomOffsetScale);
  const Transform turned = ::turned(props.cameraTurn);
  const Vector3 ahead = turned.turn({0, 0, 1});
  const double distance = height / 2 / std::tan(FIELD_OF_VIEW / 360 * std::numbers::pi) + all.size.z / 2;
  const Vector3 middle =
      all.middle.position + Vector3{0, all.size.y * (props.topOffsetScale - props.bottomOffsetScale) / 2, 0};
  _camera =
      create(Kind::Camera, {Pose = looking(middle - ahead * distance, ahead, turned.up), FieldOfView = FIELD_OF_VIEW});
  _camera->setParent(&*_view);
  _view->set({SceneCamera = _camera});
  co_return Done{};
}

Element HumanoidViewportFrame::render() { return SceneView({Ref = _view, Size = WHOLE, props.attributes}); }

}  // namespace widgets
