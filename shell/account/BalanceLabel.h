#pragma once

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/account/Balances.h"
#include "shell/look/Look.h"

namespace shell {

struct BalanceLabelProps {
  Attributes attributes = {};
  Balances balances = {};  // from the store
  bool operator==(const BalanceLabelProps&) const = default;
};

struct BalanceLabelState {
  bool hasAnswer = false, isLate = false;
  bool operator==(const BalanceLabelState&) const = default;
};

// "Tokka Balance:" and what can be spent, or "-" if nobody could say. A spinner turns while that is about to change.
class BalanceLabel : public vuxel::Component<BalanceLabelProps, BalanceLabelState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override;
  Promise<Done> load();
  void willUpdate(const Props& next) override;
  vuxel::Element render() override;
  vello::Animated _clearness{motions::PANEL};
};

}  // namespace shell
