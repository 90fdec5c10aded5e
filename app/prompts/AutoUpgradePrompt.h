#pragma once

#include <string>

#include "base/Arguments.h"
#include "base/Shared.h"
#include "packages/vuxel/Component.h"

namespace app {

struct AutoUpgradeArguments : Arguments {
  bool isForced = false;  // else the person may cancel, and has a while to think
};

struct AutoUpgradePromptProps {
  bool isForced = false;
  bool operator==(const AutoUpgradePromptProps&) const = default;
};

struct AutoUpgradePromptState {
  int secondsLeft = 0;
  bool operator==(const AutoUpgradePromptState&) const = default;
};

// Asks whether the host may replace the app with its newer version. Without an answer it does.
class AutoUpgradePrompt : public vuxel::Component<AutoUpgradePromptProps, AutoUpgradePromptState> {
  void didMount() override;
  void willUnmount() override;
  vuxel::Element render() override;

  Promise<Done> countDown();
  void answer(bool mayUpgrade);
  void upgrade() const;
  std::string message() const;
};

}  // namespace app
