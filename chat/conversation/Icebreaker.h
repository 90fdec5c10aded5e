#pragma once

#include <string>

#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct IcebreakerProps {
  Callback<void(const std::string& text)> onSend = {};
  bool operator==(const IcebreakerProps&) const = default;
};

// A greeting to begin an empty conversation with. It draws the eye when it comes up.
class Icebreaker : public vuxel::Component<IcebreakerProps> {
  void didMount() override { run(flash()); }
  vuxel::Element render() override;
  Promise<Done> flash();

  bool _isSent = false;              // it goes with that: a second tap in the same frame is none
  vuxel::Binding<double> _flash{1};  // how far it is over
};

}  // namespace chat
