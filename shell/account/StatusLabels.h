#pragma once

#include <optional>
#include <string>

#include "packages/vuxel/Component.h"

namespace shell {

struct StatusLabelsProps {
  std::optional<bool> isUnder13 = {};  // from the store; nothing where it is not told
  bool operator==(const StatusLabelsProps&) const = default;
};

struct StatusLabelsState {
  std::string siteInfo;
  bool operator==(const StatusLabelsState&) const = default;
};

// In the corners of every screen: the age group of the account, and which site this is unless it is everybody's.
class StatusLabels : public vuxel::Component<StatusLabelsProps, StatusLabelsState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { run(askForSite()); }
  Promise<Done> askForSite();
  vuxel::Element render() override;
};

}  // namespace shell
