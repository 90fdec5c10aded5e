#include "app/home/HomeUserAvatarViewportFrame.h"

#include "common/navigation/slices.h"
#include "widgets/figures/HumanoidViewportFrame.h"

namespace app {

using namespace vuxel;

void HomeUserAvatarViewportFrame::mapState(const kelta::State& store, Props& props) {
  props.look = avatar::lookOf(store);
  props.isOnHomePage = getCurrentPage(store).name == AppPage::Home;
}

Element HomeUserAvatarViewportFrame::render() {
  if (!props.look) return make<widgets::HumanoidViewportFrame>({});
  const AvatarDescription& description = props.look->description;
  std::vector<std::string> animations;
  if (const auto idle = description.assets.find("IdleAnimation"); idle != description.assets.end())
    animations.push_back(idle->second);
  return make<widgets::HumanoidViewportFrame>(
      {.humanoidDescription = Shared<AvatarDescription>(props.look, &description),
       .loadRigType = props.look->rig,
       .animations = std::move(animations),
       .pauseAnimations = !props.isOnHomePage});
}

}  // namespace app
