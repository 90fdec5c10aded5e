#include "app/home/HomeUserAvatarViewportFrame.h"

#include "common/account/requests.h"
#include "common/http/Networking.h"
#include "common/navigation/slices.h"
#include "widgets/figures/HumanoidViewportFrame.h"

namespace app {

using namespace vuxel;

void HomeUserAvatarViewportFrame::mapState(const kelta::State& store, Props& props) {
  props.isOnHomePage = getCurrentPage(store).name == AppPage::Home;
}

void HomeUserAvatarViewportFrame::didUpdate(const Props& previous, const HomeUserAvatarViewportFrameState&) {
  if (props.isOnHomePage && !previous.isOnHomePage) run(load());
}

Promise<Done> HomeUserAvatarViewportFrame::load() {
  const AvatarDescription avatar = co_await requests::GetAvatar(service<Networking>());
  if (!state.avatar || *state.avatar != avatar) setState(&HomeUserAvatarViewportFrameState::avatar, share(avatar));
  co_return Done{};
}

Element HomeUserAvatarViewportFrame::render() {
  std::vector<std::string> animations;
  if (state.avatar) {
    if (const auto idle = state.avatar->assets.find("IdleAnimation"); idle != state.avatar->assets.end())
      animations.push_back(idle->second);
  }
  return make<widgets::HumanoidViewportFrame>(
      {.humanoidDescription = state.avatar, .animations = animations, .pauseAnimations = !props.isOnHomePage});
}

}  // namespace app
