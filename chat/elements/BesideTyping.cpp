#include "chat/elements/BesideTyping.h"

#include <cmath>

#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace chat {

using namespace vuxel;

Element BesideTyping::render() {
  constexpr double NEAR = 10;
  const auto touch = [this](const Input& input) { _touch = input.position; };
  const auto endTouch = [this](const Input& input) {
    const Vector2 way = input.position - _touch;
    if (input.kind != InputKind::PointerMove && std::hypot(way.x, way.y) < NEAR) engine::current().input().release();
  };
  return Frame({props.attributes, InputStart = touch, InputEnd = endTouch}, props.children);
}

}  // namespace chat
