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
  const std::string idle = props.look->worn(AssetType::IdleAnim);
  std::vector<std::string> animations = {idle.empty() ? "kvrmovement://LookAroundAnim" : idle};
  if (props.look->hasTool()) animations.push_back("kvrmovement://ToolAnim");
  return make<widgets::HumanoidViewportFrame>(
      {.humanoidDescription = Shared<AvatarDescription>(props.look, &props.look->description),
       .loadRigType = props.look->rig,
       .animations = std::move(animations),
       .pauseAnimations = !props.isOnHomePage});
}

}  // namespace app
