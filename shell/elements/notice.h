#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace shell {

vuxel::Element notice(const std::string& words);  // a line with a warning sign, at the upper right of what it stands in

}  // namespace shell
