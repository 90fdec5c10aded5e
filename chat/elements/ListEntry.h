#pragma once

#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace chat {

struct ListEntryProps {
  double height = 0;
  Color background = {Color(), 1};
  Callback<void()> onActivated = {};
  vuxel::Children children = {};
  bool operator==(const ListEntryProps&) const = default;
};

// A row of a list, as wide as that, which shows where it is pressed.
class ListEntry : public vuxel::Component<ListEntryProps> {
  vuxel::Element render() override;
  vuxel::Pointer _pointer{*this};
};

}  // namespace chat
