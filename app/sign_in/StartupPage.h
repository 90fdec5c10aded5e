#pragma once

#include "common/account/AuthenticationStates.h"
#include "common/navigation/AppPage.h"
#include "packages/vuxel/Component.h"

namespace app {

struct StartupPageProps {  // from the store
  LoginStatus authStatus = LoginStatus::UNKNOWN;
  AppPage currentPageName = AppPage::None;
  bool operator==(const StartupPageProps&) const = default;
};

// The first page: a loading bar, until it is known whether somebody is signed in.
class StartupPage : public vuxel::Component<StartupPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
};

}  // namespace app
