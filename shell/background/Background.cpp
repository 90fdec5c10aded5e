#include "shell/background/Background.h"

#include "common/account/slices.h"
#include "engine/motion/Tween.h"
#include "shell/look/Look.h"
#include "shell/look/sounds.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

void Background::mapState(const kelta::State& store, Props& props) {
  props.isSignedIn = !store[slices::LocalUserId].empty();
  props.isEditorOpen = isOpen(store, Screen::AvatarEditor);
}

void Background::init() {
  _flight.followsStick = !props.isSignedIn;
  playMusic();
  run(begin());
}

void Background::playMusic() {  // quieter once one has heard it
  constexpr double FIRST = 0.33, LATER = 0.1, SECONDS = 3;
  const std::shared_ptr<engine::Playing> music = play(Sound::BackgroundLoop, FIRST);
  const auto quieten = [](std::weak_ptr<engine::Playing> kept) -> Promise<Done> {
    for (double passed = 0; passed < SECONDS; passed += co_await nextFrame()) {
      if (const auto playing = kept.lock())
        playing->volume.set(FIRST + (LATER - FIRST) * ease(Easing::InOutQuad, passed / SECONDS));
    }
    if (const auto playing = kept.lock()) playing->volume.set(LATER);
    co_return Done{};
  };
  listen(music->looped, [this, quieten, kept = std::weak_ptr(music), isFirst = true]() mutable {
    if (std::exchange(isFirst, false)) run(quieten(kept));
  });
}

Promise<Done> Background::begin() {
  constexpr double SCREEN_FIRST = 0.1, SECONDS = 1.5;
  co_await engine::wait(SCREEN_FIRST);
  if (props.isEditorOpen) co_return Done{};
  _flight.start();
  tween(_cover, {ImageTransparency = 1.0, BackgroundTransparency = 1.0}, SECONDS, Easing::InOutQuad);
  co_await engine::wait(SECONDS);
  setState(&BackgroundState::isCovered, false);
  co_return Done{};
}

void Background::didUpdate(const Props& previous, const BackgroundState&) {
  _flight.followsStick = !props.isSignedIn;
  if (props.isEditorOpen == previous.isEditorOpen) return;
  setState(&BackgroundState::isCovered, !props.isEditorOpen);
  props.isEditorOpen ? _flight.stop() : run(begin());
}

Element Background::render() {
  if (!state.isCovered) return nothing;
  return ImageLabel({Image = "kvrasset://textures/ui/Shell/Background/Home_screen_01.png", wholeScreen(),
                     BackgroundColor = colors::GROUND, Ref = _cover});
}

}  // namespace shell
