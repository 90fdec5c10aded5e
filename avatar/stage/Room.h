#pragma once

#include <optional>

#include "avatar/figure/Shot.h"
#include "engine/Owner.h"

namespace avatar {

// What stands round the figure: a room, or a stage that looks different for the editor and for the catalog.
class Room final : public Owner {
 public:
  ~Room() override;

  void show(Scenery scenery, bool isDark);
  void leave();
  void shade(bool hasFigure);  // its feet
  void burst();                // about the figure, when it has changed

  static bool isOther(Scenery one, Scenery another);  // nobody walks from one to the other
  static Vector3 floorOf(Scenery scenery);            // where the figure stands
  static double headingOf(Scenery scenery);           // in degrees, towards the camera

 private:
  void light(bool isDark);
  void fly(Scenery scenery, bool isAtOnce);
  Promise<Done> flash(Object& emitters, double seconds);
  void enable(const Object& emitters, bool isOn);

  ObjectRef _model;
  double _shade = 0;
  std::optional<Scenery> _scenery;
  std::optional<bool> _isDark;
  Newest _bursts;
};

}  // namespace avatar
