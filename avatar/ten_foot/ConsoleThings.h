#pragma once

#include "avatar/pages/Things.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ConsoleThingsProps {
  PagePlace place = {};
  Things things = {};  // from the store
  bool operator==(const ConsoleThingsProps&) const = default;
};

// What the user owns of a kind, wears now, or has worn lately, for the gamepad.
class ConsoleThings : public vuxel::Component<ConsoleThingsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderCards();
  Promise<Done> fetch() const;

  SteadyThings _items;
};

}  // namespace avatar
