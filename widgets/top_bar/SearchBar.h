#pragma once

#include <string>

#include "base/Callback.h"
#include "packages/vuxel/Component.h"

namespace widgets {

struct SearchBarProps {
  std::string placeholderText = {};
  bool isPhone = false;  // takes the focus at once, and has a word to leave by
  Callback<void()> onFocused = {}, cancelSearch = {};
  Callback<void(const std::string& keyword)> confirmSearch = {};
  Attributes attributes = {};
  bool operator==(const SearchBarProps&) const = default;
};

struct SearchBarState {
  bool isFocused = false, hasText = false;
  bool operator==(const SearchBarState&) const = default;
};

// A box to type what one looks for.
class SearchBar : public vuxel::Component<SearchBarProps, SearchBarState> {
  void didMount() override;
  vuxel::Element render() override;
  void leave(bool isConfirmed);

  ObjectRef _box = ObjectRef::slot();
};

}  // namespace widgets
