#pragma once

#include "packages/vuxel/Component.h"

namespace widgets {

struct RetryButtonProps {
  Callback<Promise<Done>()> onRetry = {};
  Attributes attributes = {};
  bool operator==(const RetryButtonProps&) const = default;
};

// Tries again what failed. It shimmers and takes no further tap until that has ended, and for 1.5 s at least.
class RetryButton : public vuxel::Component<RetryButtonProps> {
  vuxel::Element render() override;
  Promise<Done> retry();
  bool _isRetrying = false;
};

}  // namespace widgets
