#pragma once

#include <cstddef>

#include "common/style/AppTheme.h"
#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace widgets {

struct AccordionItem {
  std::size_t index = 0;
  bool isShown = true;                  // or about to be
  bool allowInput = true;               // while it doesn't, a tap opens the accordion
  vuxel::Binding<double> transparency;  // of all that the item draws
};

struct AccordionViewAnimatedProps {
  std::size_t count = 0;
  Callback<vuxel::Element(const AccordionItem&)> renderItem = {};  // fills its parent
  double itemWidth = 0, itemHeight = 0;
  AppTheme::Strips strips = {};
  bool withNewThemeProvider = false;  // for the button that closes it
  Attributes attributes = {};
  bool operator==(const AccordionViewAnimatedProps&) const = default;
};

struct AccordionViewAnimatedState {
  bool isExpanded = false;
  bool operator==(const AccordionViewAnimatedState&) const = default;
};

// Items on a pile: the first, and the edges of the next two below it. A tap spreads them into a column, with a button
// on top that piles them up again.
class AccordionViewAnimated : public vuxel::Component<AccordionViewAnimatedProps, AccordionViewAnimatedState> {
  vuxel::Element render() override;
  vuxel::Element renderItem(std::size_t index, const vuxel::Binding<double>& way) const;

  vello::Animated _way, _scale;  // from the pile to the column; smaller while it is pressed
  vuxel::Pointer _pointer{*this};
  const Callback<void()> _collapse = [this] { setState(&AccordionViewAnimatedState::isExpanded, false); };
};

}  // namespace widgets
