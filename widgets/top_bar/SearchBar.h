#pragma once

#include <string>

#include "base/Callback.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct SearchBarProps {
  std::string placeholderText = {};
  std::string initialSearchText = {};  // that has been searched for
  bool isPhone = false;                // takes the focus at once if it is empty, and has a button to leave by
  Callback<void()> onFocused = {}, cancelSearch = {};
  Callback<void(const std::string& keyword)> confirmSearch = {};
  Attributes attributes = {};
  bool operator==(const SearchBarProps&) const = default;
};

struct SearchBarState {
  bool hasText = false;  // typed by the person
  bool operator==(const SearchBarState&) const = default;
};

// A box to type what one looks for. A tap beside it ends the typing and nothing more: the caller knows what that means.
class SearchBar : public vuxel::Component<SearchBarProps, SearchBarState> {
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderBox();
  void focus();
  void clear();
  void leave(bool isConfirmed, bool isByInput);

  const ObjectRef _box = ObjectRef::slot();
};

}  // namespace widgets
