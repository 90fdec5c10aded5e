#pragma once

#include <vector>

#include "common/account/SignUpInfo.h"
#include "common/http/PerformFetch.h"
#include "common/screen/ScreenShape.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace app {

struct CountryCodeSelectorProps {
  bool isVisible = false;
  Callback<void(const CountryCode&)> onSelected = {};
  Callback<void()> onClose = {};
  // From the store.
  std::vector<CountryCode> countries = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  FormFactor formFactor = FormFactor::UNKNOWN;
  bool operator==(const CountryCodeSelectorProps&) const = default;
};

struct CountryCodeSelectorState {
  std::string searched = {};
  bool isGone = true;  // below the screen
  bool operator==(const CountryCodeSelectorState&) const = default;
};

// The beginnings of phone numbers by country, on a sheet that rises over the page.
class CountryCodeSelector : public vuxel::Component<CountryCodeSelectorProps, CountryCodeSelectorState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const CountryCodeSelectorState&) override;
  vuxel::Element render() override;
  vuxel::Element renderList();
  Promise<Done> load();
  Promise<Done> search(std::string typed);

  vello::Animated _way{{.frequency = 3}, [this] {
                         if (!props.isVisible) setState(&CountryCodeSelectorState::isGone, true);
                       }};
  Newest _newest;
};

}  // namespace app
