#pragma once

#include <string>
#include <vector>

#include "base/Shared.h"
#include "engine/scene/Figure.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct HumanoidViewportFrameProps {
  Shared<AvatarDescription> humanoidDescription = {};  // null: nobody
  RigType loadRigType = RigType::R15;
  // Of the view that it stands in.
  std::vector<std::string> animations = {};
  bool pauseAnimations = false;
  Callback<void(Object& figure, double seconds)> move = {};
  Vector3 cameraTurn = {};
  double topOffsetScale = 0.01, bottomOffsetScale = 0.01;
  Attributes attributes = {};
  bool operator==(const HumanoidViewportFrameProps&) const = default;
};

struct HumanoidViewportFrameState {
  ObjectRef model = {};  // none while it is made
  bool operator==(const HumanoidViewportFrameState&) const = default;
};

// A figure as a description says, in an AvatarViewportFrame.
class HumanoidViewportFrame : public vuxel::Component<HumanoidViewportFrameProps, HumanoidViewportFrameState> {
  void didMount() override { run(build()); }
  void didUpdate(const Props& previous, const HumanoidViewportFrameState&) override;
  void willUnmount() override { destroy(); }
  vuxel::Element render() override;

  Promise<Done> build();
  void destroy();
  Newest _builds;
};

}  // namespace widgets
