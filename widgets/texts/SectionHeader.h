#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace widgets {

// The title of a part of a page, over as many lines as it needs.
vuxel::Element SectionHeader(const std::string& text, const Attributes& attributes = {});

// With a button at the right end of its last line.
vuxel::Element SectionHeaderWithSeeAll(const std::string& text, const Callback<void()>& onSelected,
                                       const Attributes& attributes = {});

}  // namespace widgets
