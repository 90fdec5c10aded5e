#pragma once

#include "avatar/pages/slices.h"
#include "packages/vuxel/Component.h"

namespace app {

struct StageBelowPagesProps {  // from the store
  std::optional<avatar::Shot> shot = {};
  std::optional<avatar::PageTable> table = {};
  bool isEditorOnTop = false;
  UserId userId = {};
  bool operator==(const StageBelowPagesProps&) const = default;
};

// The one stage of the app, with the user's figure: pages that leave room for it let it be seen.
class StageBelowPages : public vuxel::Component<StageBelowPagesProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didUpdate(const Props& /*previous*/, const vuxel::NoState&) override { report(); }
  vuxel::Element render() override;
  void report();

  bool _hasFigure = false, _isLoaded = false;
};

}  // namespace app
