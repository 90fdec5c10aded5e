#pragma once

#include <string>
#include <utility>
#include <vector>

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/WhileSeen.h"

namespace widgets {

struct AvatarViewportFrameProps {
  ObjectRef model = {};                      // stands in the view until another one does; its maker destroys it
  std::vector<std::string> animations = {};  // ids or addresses of assets; without any the figure stands still
  bool pauseAnimations = false;
  Callback<void(Object& figure, double seconds)> move = {};  // in each frame, in place of animations
  Vector3 cameraTurn = {};                                   // in degrees, about the camera's own axes
  double topOffsetScale = 0.01, bottomOffsetScale = 0.01;    // free room, in heights of the figure
  Callback<void()> cameraUpdatedCallback = {};               // the figure fills the view from now on
  Attributes attributes = {};                                // of the SceneView, which else fills its parent
  bool operator==(const AvatarViewportFrameProps&) const = default;
};

// A figure in a view of its own, seen from the front and as large as it fits.
class AvatarViewportFrame : public vuxel::Component<AvatarViewportFrameProps> {
  void didMount() override { stage(); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  void willUnmount() override { clear(); }
  vuxel::Element render() override;

  void stage();
  void clear();
  void animate();
  void setSpeed();
  void follow(double seconds);
  Promise<Done> fitCamera();

  const ObjectRef _view = ObjectRef::slot(), _camera = ObjectRef::slot();
  const vuxel::Binding<Transform> _place{looking({0, 0, -6}, {0, 0, 1}, {0, 1, 0})};  // of the camera
  Newest _fittings;

  // Only what is in the world can be animated: an unseen copy is, and the figure takes its poses.
  ObjectRef _figure, _copy;
  std::vector<ObjectRef> _tracks;
  std::vector<std::pair<ObjectRef, ObjectRef>> _solids;  // the copy's and the figure's
  const vuxel::WhileSeen _frames{[this](double seconds) { follow(seconds); }};
};

}  // namespace widgets
