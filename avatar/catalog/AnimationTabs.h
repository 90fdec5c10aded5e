#pragma once

#include <vector>

#include "common/catalog/ItemId.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct AnimationTabsProps {
  struct Preview {
    std::string title = {};  // a text's key
    AssetId animation = {};
    bool operator==(const Preview&) const = default;
  };

  BundleId bundle = {};
  // From the store.
  std::vector<AssetId> unknown = {};   // nobody has told yet what they are
  std::vector<Preview> previews = {};  // only once all are known
  bool operator==(const AnimationTabsProps&) const = default;
};

struct AnimationTabsState {
  std::size_t shown = 0;
  bool operator==(const AnimationTabsState&) const = default;
};

// Plays what a bundle of animations brings on the figure, one after the other, and says which it is.
class AnimationTabs : public vuxel::Component<AnimationTabsProps, AnimationTabsState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { begin({}); }
  void didUpdate(const Props& previous, const AnimationTabsState&) override;
  void willUnmount() override;
  vuxel::Element render() override;
  void begin(const Props& previous);
  void show(std::size_t index);
  Promise<Done> play();
};

}  // namespace avatar
