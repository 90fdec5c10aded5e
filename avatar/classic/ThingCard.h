#pragma once

#include <string>

#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace avatar {

struct ThingCardProps {
  std::string picture = {};
  bool isWorn = false;
  Callback<void()> onActivated = {};
  Callback<void(const Object& card)> onHeld = {};  // nothing: the card has no menu
  bool operator==(const ThingCardProps&) const = default;
};

// A thing to wear, marked while it is worn. It fills its cell.
class ThingCard : public vuxel::Component<ThingCardProps> {
  vuxel::Element render() override;
  vuxel::Pointer _pointer{*this};
};

}  // namespace avatar
