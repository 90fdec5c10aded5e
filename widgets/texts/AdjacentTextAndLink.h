#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace widgets {

struct AdjacentTextAndLinkProps {
  std::string textLabelText = {}, textButtonText = {};
  Color textLabelColor = {}, textButtonColor = {};
  Callback<void()> onActivated = {};  // of the link
  Attributes textAttributes = {};     // of both texts
  Attributes attributes = {};
};

// A question, and what to tap about it, in one line: "No code? Resend it".
vuxel::Element AdjacentTextAndLink(const AdjacentTextAndLinkProps& props);

}  // namespace widgets
