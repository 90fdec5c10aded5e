#pragma once

#include <optional>

#include "common/Ids.h"
#include "common/navigation/AppPage.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct TokkaBalanceProps {
  bool isBelowBar = false;  // else its parent reaches the upper edge of a turned screen
  // From the store.
  UserId userId = {};
  std::optional<double> balance = {};
  AppPage page = {};      // that is open
  bool isTurned = false;  // the screen
  bool operator==(const TokkaBalanceProps&) const = default;
};

// What the user has to spend, in short, in the upper right corner of its parent. A tap leads to where one gets more.
class TokkaBalance : public vuxel::Component<TokkaBalanceProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { fetch(); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  void fetch();
};

}  // namespace avatar
