#pragma once

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct CategoryMenuProps {
  double width = 0;  // when it is open
  Callback<void(int category)> onSelected = {};
  // From the store.
  int category = 1;
  bool isOpen = false;
  bool operator==(const CategoryMenuProps&) const = default;
};

// The categories of the classic editor. At rest only the open one is there, on a wheel that shows which of them it is;
// a tap unfolds the others beside it.
class CategoryMenu : public vuxel::Component<CategoryMenuProps> {
 public:
  static constexpr double HEIGHT = 56, FOLDED = 60;  // wide at rest
  static constexpr double END = 29;                  // of that, half round: what stands beside it begins below
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderWheel() const;
  vuxel::Children renderCategories() const;
  vuxel::Element renderCategory(int number, double width, double textSize) const;

  vello::Animated _unfolded{vello::Spring{5.3}};
};

}  // namespace avatar
