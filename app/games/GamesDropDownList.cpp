#include "app/games/GamesDropDownList.h"

#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "widgets/menus/DropDownList.h"

namespace app {

using namespace vuxel;

void GamesDropDownList::mapState(const kelta::State& store, Props& props) {
  std::vector<std::string> names = store[slices::GameSortGroups].get(props.sortCategory);
  if (std::find(names.begin(), names.end(), props.selectedSortName) == names.end())
    names.push_back(props.selectedSortName);
  for (const std::string& name : names) {
    if (const GameSort* const sort = store[slices::GameSorts].find(name)) props.sorts.push_back(*sort);
  }
}

Element GamesDropDownList::render() {
  std::vector<widgets::PickerItem> items;
  std::string selected;
  for (const GameSort& sort : props.sorts) {
    const int place = static_cast<int>(items.size()) + 1;
    if (sort.name == props.selectedSortName) selected = sort.displayName;
    items.push_back({.text = sort.displayName,
                     .displayIcon = sort.displayIcon,
                     .onSelect = [this, name = sort.name, place] { props.onSelected(name, place); }});
  }
  const auto renew = [this] { (void)thunks::RefreshExpiringSortTokens(service<Session>(), {props.sortCategory}); };
  return make<widgets::DropDownList>(
      {.items = std::move(items), .itemSelected = selected, .attributes = {InputStart = renew}});
}

}  // namespace app
