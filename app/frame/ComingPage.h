#pragma once

#include "common/navigation/AppPage.h"
#include "packages/vuxel/Component.h"

namespace app {

struct ComingPageProps {
  AppPage page = AppPage::None;
  bool hasWayBack = false;  // from the store
  bool operator==(const ComingPageProps&) const = default;
};

// Stands in for a page that is not built yet: its name, and a way back.
class ComingPage : public vuxel::Component<ComingPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace app
