#include "widgets/figures/AvatarViewportFrame.h"

#include <algorithm>

#include "engine/Engine.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"
#include "packages/scene/getCameraSettingsToFitModel.h"

namespace widgets {

using namespace vuxel;

namespace {

constexpr Vector3 AHEAD = {0, 0, 1}, UP = {0, 1, 0};

std::string sourceOf(const std::string& animation) {
  const bool isId = std::ranges::all_of(animation, [](char c) { return c >= '0' && c <= '9'; });
  return isId ? "kvrassetid://" + animation : animation;
}

}  // namespace

void AvatarViewportFrame::didUpdate(const Props& previous, const NoState&) {
  if (props.model != previous.model || props.animations != previous.animations) return stage();
  if (props.pauseAnimations != previous.pauseAnimations) setSpeed();
}

void AvatarViewportFrame::stage() {
  clear();
  if (!props.model) return;
  _figure = props.model;
  engine::moveModel(*_figure, {});
  _figure->setParent(&*_view);
  if (!props.animations.empty()) animate();
  run(fitCamera());
}

void AvatarViewportFrame::clear() {
  _fittings.drop();
  _tracks.clear();
  _solids.clear();
  if (_copy) _copy->destroy();
  if (_figure && _figure->parent() == _view.get()) _figure->setParent(nullptr);
  _figure = {};
}

void AvatarViewportFrame::animate() {
  engine::Scene& scene = engine::current().scene();
  _copy = _figure->clone();
  const std::vector<Object*> copied = engine::solidsOf(*_copy), shown = engine::solidsOf(*_figure);
  for (std::size_t i = 0; i < copied.size(); ++i) {
    copied[i]->set(Transparency = 1.0);
    _solids.emplace_back(copied[i]->ref(), shown[i]->ref());
  }
  _copy->setParent(&scene.world());
  Object* const humanoid = _copy->find("Humanoid");
  if (!humanoid) return;
  for (const std::string& animation : props.animations) {
    const ObjectRef made = create(Kind::Animation, {Source = sourceOf(animation)});
    made->setParent(&*_copy);
    _tracks.push_back(scene.tracks.load(*humanoid, *made));
    _tracks.back()->set(Looped = true);
    scene.tracks.play(*_tracks.back());
  }
  setSpeed();
}

void AvatarViewportFrame::setSpeed() {
  for (const ObjectRef& track : _tracks) track->set(Speed = props.pauseAnimations ? 0.0 : 1.0);
}

void AvatarViewportFrame::follow(double seconds) {
  if (props.move && _figure) props.move(*_figure, seconds);
  for (const auto& [from, to] : _solids) {
    if (from && to) to->set(Pose = from->get(Pose));
  }
}

Promise<Done> AvatarViewportFrame::fitCamera() {
  const auto turn = _fittings.begin();
  co_await engine::current().scene().assets.preload({_copy ? _copy : _figure});
  if (!turn.isCurrent() || !_figure) co_return Done{};
  const double height = engine::extents(*_figure).size.y;
  const Transform camera = looking({}, AHEAD, UP).of(turned(props.cameraTurn));
  const Vector3 look = camera.back * -1;
  const scene::CameraSettings fit =
      scene::getCameraSettingsToFitModel(_figure, _camera->get(FieldOfView), camera.up, look,
                                         props.bottomOffsetScale * height, props.topOffsetScale * height);
  _place.set(looking(fit.focusPoint - look * fit.distance, look, camera.up));
  props.cameraUpdatedCallback();
  co_return Done{};
}

Element AvatarViewportFrame::render() {
  constexpr ObjectKind CAMERA{Kind::Camera};
  const bool moves = props.move || (!props.animations.empty() && !props.pauseAnimations);
  return SceneView(
      {Ref = _view, moves ? _frames.follow() : Attributes(), Size = WHOLE, SceneCamera = _camera, props.attributes},
      {{"Camera", CAMERA({Ref = _camera, Pose = _place})}});
}

}  // namespace widgets
