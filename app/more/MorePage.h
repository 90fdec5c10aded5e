#pragma once

#include "common/account/slices.h"
#include "common/http/PerformFetch.h"
#include "common/navigation/AppPage.h"
#include "packages/vuxel/Component.h"

namespace app {

struct MorePageProps {  // from the store
  BadgeCounts badges = {};
  int eventCount = 0;
  bool isPremium = false;
  RetrievalStatus events = RetrievalStatus::NotStarted;
  AppPage rootPage = AppPage::None, page = AppPage::None;
  bool operator==(const MorePageProps&) const = default;
};

// What else there is in the app and on the site, and the way out.
class MorePage : public vuxel::Component<MorePageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  void fetchEvents();
  AppPage pageType() const;  // which edition of the page
};

}  // namespace app
