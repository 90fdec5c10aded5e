#include "avatar/stage/StageFigure.h"

#include "common/http/RetryPause.h"
#include "engine/Engine.h"
#include "engine/scene/Figure.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"

namespace avatar {

StageFigure::~StageFigure() {
  if (_model) _model->destroy();
}

Object* StageFigure::humanoid() const { return _model ? _model->find("Humanoid") : nullptr; }

bool StageFigure::lacksSomething() const {
  const auto* const dressed = _model ? engine::current().scene().avatars.dressed(*_model) : nullptr;
  return !dressed || dressed->isWorthAnotherTry;
}

void StageFigure::show(const Shared<Look>& look) {
  const bool comes = look && !_isShown;
  _isShown = look != nullptr;
  if (_model) _model->setParent(_isShown ? &engine::current().scene().world() : nullptr);
  if (!look || (look == _look && !(comes && lacksSomething()))) return;
  _look = look;
  run(follow(look));
}

// What could not be had is asked for again as long as somebody looks.
Promise<Done> StageFigure::follow(Shared<Look> look) {
  const auto turn = _looks.begin();
  for (RetryPauses pauses; turn.isCurrent() && _isShown; co_await pauses.next()) {
    co_await dress(look, turn);
    if (!lacksSomething()) break;
  }
  co_return Done{};
}

Promise<Done> StageFigure::dress(Shared<Look> look, Newest::Turn turn) {
  engine::Scene& scene = engine::current().scene();
  if (_model && engine::rigOf(*_model) == look->rig) {
    co_await scene.avatars.apply(humanoid()->ref(), look->description);
    if (!turn.isCurrent() || !_model) co_return Done{};
    place();
    dressed.fire();
    co_return Done{};
  }
  const ObjectRef model = co_await scene.avatars.buildAvatar(look->description, look->rig);
  if (!turn.isCurrent()) co_return Done{};
  if (_model) _model->destroy();
  _model = model;
  engine::rebuildJoints(*_model);
  if (_isShown) _model->setParent(&scene.world());  // the page may have been left meanwhile
  place();
  built.fire();
  co_return Done{};
}

void StageFigure::stand(Vector3 floor) {
  _floor = floor;
  place();
}

void StageFigure::turn(double heading, double tilt) {
  _heading = heading;
  _tilt = tilt;
  place();
}

Framing StageFigure::framing(const Shot& shot, const StageView& view) const {
  const auto* const dressed = _model ? engine::current().scene().avatars.dressed(*_model) : nullptr;
  const ObjectRef other = create(Kind::Model);
  if (dressed) {
    engine::shapeFigure(*other, dressed->description, engine::rigOf(*_model), dressed->worn);
  } else {
    engine::shapeFigure(*other, {}, RigType::R15);
  }
  place(*other, 0);
  const Framing framing = framingOf(shot, *other, view);
  other->destroy();
  return framing;
}

void StageFigure::place() const {
  if (_model) place(*_model, _tilt);
}

void StageFigure::place(Object& model, double tilt) const {
  const Object* const root = engine::primaryOf(model);
  const Object* const humanoid = model.find("Humanoid");
  if (!root || !humanoid) return;
  Transform pose = turned({0, _heading, 0}).of(turned({tilt, 0, 0}));
  pose.position = _floor + Vector3{0, humanoid->get(LegHeight) + root->get(Extent).y / 2, 0};
  engine::moveModel(model, pose);
}

}  // namespace avatar
