#pragma once

#include "avatar/pages/Category.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct CategoryTabsProps {
  PagePlace place = {};
  double width = 0;  // of the page; the closed menu stands before them
  Callback<void(int tab)> onSelected = {};
  bool isR6 = false;  // from the store
  bool operator==(const CategoryTabsProps&) const = default;
};

// The tabs of a category of the classic editor. They share the room; where it is too little they scroll, and the last
// one that can be seen is cut.
class CategoryTabs : public vuxel::Component<CategoryTabsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  std::vector<double> widthsFor(const std::vector<std::string>& names) const;
};

}  // namespace avatar
