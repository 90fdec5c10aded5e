#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace chat {

// Parts the groups of rows in a list, with a title or without. While rendering.
vuxel::Element ListSection(const std::string& title = {});

}  // namespace chat
