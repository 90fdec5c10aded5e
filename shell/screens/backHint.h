#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace shell {

vuxel::Element backHint(const std::string& words, const Attributes& attributes = {});  // what B leads back to

}  // namespace shell
