#pragma once

#include "base/Shared.h"
#include "engine/Transform.h"
#include "engine/scene/Figure.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct HumanoidViewportFrameProps {
  Shared<AvatarDescription> humanoidDescription = {};  // null: nobody
  RigType loadRigType = RigType::R15;
  Vector3 cameraTurn = {};                                 // in degrees, away from the front
  double topOffsetScale = 0.01, bottomOffsetScale = 0.01;  // room above and below the figure, in its heights
  Attributes attributes = {};                              // of the SceneView: its light, its tint
  bool operator==(const HumanoidViewportFrameProps&) const = default;
};

// A figure as a description says, as large as there is room.
class HumanoidViewportFrame : public vuxel::Component<HumanoidViewportFrameProps> {
  void didMount() override { run(build()); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  void willUnmount() override { clear(); }
  vuxel::Element render() override;

  Promise<Done> build();
  void clear();

  const ObjectRef _view = ObjectRef::slot();
  ObjectRef _model, _camera;
  Newest _newest;
};

}  // namespace widgets
