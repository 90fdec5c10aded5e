#include "app/home/HomeUserAvatarViewportFrame.h"

#include "common/catalog/AssetType.h"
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
  const auto worn = [&](AssetType type) {
    const auto found = description.assets.find(std::string(descriptionProperty(type)));
    return found == description.assets.end() ? std::string() : found->second;
  };
  const std::string idle = props.look->rig == RigType::R15 ? worn(AssetType::IdleAnim) : "";
  std::vector<std::string> animations = {idle.empty() ? "kvrmovement://LookAroundAnim" : idle};
  if (!worn(AssetType::Gear).empty()) animations.push_back("kvrmovement://ToolAnim");
  return make<widgets::HumanoidViewportFrame>(
      {.humanoidDescription = Shared<AvatarDescription>(props.look, &description),
       .loadRigType = props.look->rig,
       .animations = std::move(animations),
       .pauseAnimations = !props.isOnHomePage});
}

}  // namespace app
