#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace localization_tools {

// One line, left-aligned, small, in the theme's bright colour, unless the attributes say otherwise.
vuxel::Element Label(std::string text, const Attributes& attributes = {});

}  // namespace localization_tools
