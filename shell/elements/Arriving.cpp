#include "shell/elements/Arriving.h"

#include "shell/look/Look.h"
#include "shell/look/sounds.h"

namespace shell {

void Arriving::didMount() {
  if (props.isSeen) arrive();
}

void Arriving::didUpdate(const Props& previous, const vuxel::NoState&) {
  if (props.isSeen && !previous.isSeen) arrive();
}

void Arriving::arrive() {
  _motor.reset(0);
  _way.set(0);
  _motor.setGoal(1, motions::SCREEN);
  play(Sound::ScreenChange);
}

vuxel::Element Arriving::render() {
  const double distance = props.slides ? 0.15 : 0;
  return vuxel::Frame({Size = WHOLE, props.attributes, Visible = props.isSeen,
                       Transparency = _way.map([](double way) { return 1 - way; }),
                       Position = _way.map([distance](double way) { return Length2(distance * (1 - way), 0, 0, 0); })},
                      props.children);
}

}  // namespace shell
