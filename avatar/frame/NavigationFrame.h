#pragma once

#include <string>
#include <vector>

#include "avatar/pages/Category.h"
#include "engine/Tasks.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct CategoryBarProps {
  std::vector<std::string> titles = {};
  int selected = 0;  // from 1; 0: none
  bool isSecond = false;
  bool hasArrow = false;  // the mark points at the second bar
  Callback<void(int)> onSelected = {};
  bool operator==(const CategoryBarProps&) const = default;
};

// Titles in a row that scrolls. A mark slides to the selected one.
class CategoryBar : public vuxel::Component<CategoryBarProps> {
 public:
  static constexpr double HEIGHT = 40;

 private:
  vuxel::Element render() override;
};

// Keeps a swipe from leading to another tab, as long as a finger has hold of what moves sideways itself. Null where
// no tabs are around.
std::unique_ptr<Busy::Guard> holdTabs(const vuxel::ComponentBase& content);

struct NavigationFrameProps {
  PageTable table = PageTable::Catalog;
  PagePlace place = {};
  bool swipeNavigationEnabled = false;  // over the content, to the tab before and the next one
  Callback<void(PagePlace)> onSelected = {};
  vuxel::Element content = {};  // in the height that remains
  bool operator==(const NavigationFrameProps&) const = default;
};

// The categories of a table, below them the tabs of the open one, and what they open.
class NavigationFrame : public vuxel::Component<NavigationFrameProps> {
  vuxel::Element render() override;
  void swipe(Direction way, int fingers);

  vello::Animated _tabsHeight;
  Busy _held;
};

}  // namespace avatar
