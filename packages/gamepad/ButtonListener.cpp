#include "packages/gamepad/ButtonListener.h"

namespace gamepad {

vuxel::Element ButtonListener::render() {
  _section = context<Section::Around>().section;
  return vuxel::nothing;
}

void ButtonListener::hear() {
  _listener = std::make_shared<const Section::Listener>(Section::Listener{props.key, [this] { props.onPress(); }});
  std::erase_if(_section->_listeners, [](const auto& kept) { return kept.expired(); });
  _section->_listeners.push_back(_listener);
}

}  // namespace gamepad
