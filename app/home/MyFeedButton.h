#pragma once

#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace app {

struct MyFeedButtonProps {
  Attributes attributes = {};  // of the frame that it stands in the middle of
  bool operator==(const MyFeedButtonProps&) const = default;
};

// Opens what friends have written.
class MyFeedButton : public vuxel::Component<MyFeedButtonProps> {
  vuxel::Element render() override;
  vuxel::Pointer _pointer{*this};
};

}  // namespace app
