#pragma once

#include <optional>
#include <string>

#include "packages/vuxel/Component.h"

namespace widgets {

struct SiteMessageBannerProps {
  Attributes attributes = {};
  std::optional<std::string> message = {};  // from the store
  bool operator==(const SiteMessageBannerProps&) const = default;
};

// What the whole site shall know, as high as it needs; without a message it has no height.
class SiteMessageBanner : public vuxel::Component<SiteMessageBannerProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace widgets
