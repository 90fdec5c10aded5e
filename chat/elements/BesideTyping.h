#pragma once

#include "packages/vuxel/Component.h"

namespace chat {

struct BesideTypingProps {
  Attributes attributes = {};
  vuxel::Children children = {};
  bool operator==(const BesideTypingProps&) const = default;
};

// A box next to a line in which one writes: a tap on it ends the typing, scrolling through it does not.
class BesideTyping : public vuxel::Component<BesideTypingProps> {
  vuxel::Element render() override;

  Vector2 _touch;  // where the last one began
};

}  // namespace chat
