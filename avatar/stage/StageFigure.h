#pragma once

#include "avatar/figure/Look.h"
#include "avatar/figure/framing.h"
#include "engine/Owner.h"
#include "engine/Transform.h"

namespace avatar {

// The user's figure in the world. What it wears changes piece by piece, as it arrives; for another rig it is built
// anew.
class StageFigure final : public Owner {
 public:
  ~StageFigure() override;

  void show(const Shared<Look>& look);  // null: nobody
  void stand(Vector3 floor);
  void turn(double heading, double tilt);  // in degrees: about itself, and forward

  Object* model() const { return _model.get(); }  // null while it is built
  // As it stands at rest, whatever it does; until it is built, somebody of usual size.
  Framing framing(const Shot& shot, const StageView& view) const;
  Object* humanoid() const;
  Signal<> built, dressed;  // another model; the same one, in other things

 private:
  Promise<Done> follow(Shared<Look> look);
  Promise<Done> dress(Shared<Look> look, Newest::Turn turn);
  bool lacksSomething() const;  // that may be had at another try
  void place() const;
  void place(Object& model, double tilt) const;

  ObjectRef _model;
  Shared<Look> _look;
  Newest _looks;
  bool _isShown = false;
  Vector3 _floor;
  double _heading = 0, _tilt = 0;
};

}  // namespace avatar
