#pragma once

#include <functional>
#include <vector>

#include "avatar/wardrobe/slices.h"
#include "base/Promise.h"
#include "packages/vuxel/Component.h"

namespace avatar {

// Changes the figure's shape, unless it is an R6 one: that keeps its own.
void reshape(kelta::Store& store, const std::function<void(Scales&, const AvatarRules&)>& change);

struct BodyPadProps {
  double scale = 1;  // of the pad, where a page is low
  Callback<void(bool isHeld)> onHeld = {};
  // From the store.
  Shared<Avatar> avatar = {};
  Shared<AvatarRules> rules = {};
  bool operator==(const BodyPadProps&) const = default;
};

// A square: up is taller, to the right is broader.
class BodySizePad : public vuxel::Component<BodyPadProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  void move(Vector2 at) const;
};

// A triangle that stands on its tip: a toy's body below, grown-up ones above, a woman's on the left and a man's on the
// right. A gamepad moves the knob, too: its first push selects it, unless something else is, and it stays there.
class BodyTypePad : public vuxel::Component<BodyPadProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  vuxel::Element render() override;
  void move(Vector2 at) const;

  void seek(const Input& input);
  void select();
  void deselect();
  Vector2 pushed();
  void steer();
  void step() const;
  Promise<Done> keepStepping();

  const ObjectRef _knob = ObjectRef::slot();
  std::vector<Connection> _pad;  // while the knob is selected
  Vector2 _way;                  // in which the gamepad moves the knob: right and up are above 0
  bool _isStick = false, _isStepping = false;
  double _started = 0;
};

}  // namespace avatar
