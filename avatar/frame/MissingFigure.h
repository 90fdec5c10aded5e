#pragma once

#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct MissingFigureProps {
  bool hasRetry = true;                                  // a gamepad doesn't reach it
  Attributes attributes = {};                            // of the page that says so
  RetrievalStatus status = RetrievalStatus::NotStarted;  // from the store, of the avatar
  bool operator==(const MissingFigureProps&) const = default;
};

// Fills the place where the figure should stand: it says that the avatar could not be loaded, and tries again. Nothing
// once the figure is there.
class MissingFigure : public vuxel::Component<MissingFigureProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace avatar
