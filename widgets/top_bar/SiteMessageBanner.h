#pragma once

#include <optional>
#include <string>

#include "common/navigation/Page.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct SiteMessageBannerProps {
  Attributes attributes = {};
  // From the store.
  std::optional<std::string> message = {};
  Route route = {};
  double screenHeight = 0;
  bool operator==(const SiteMessageBannerProps&) const = default;
};

// What the whole site shall know, as high as it needs; a long one scrolls, and leaves the page its room. Without a
// message it has no height. One that comes late waits for the next page: this one would move away from under a finger.
class SiteMessageBanner : public vuxel::Component<SiteMessageBannerProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  void willUpdate(const Props& next) override;
  vuxel::Element render() override;

  std::optional<std::string> _message;
  double _start = 0;
};

}  // namespace widgets
