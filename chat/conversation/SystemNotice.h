#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace chat {

// What nobody in the conversation says: a time, or that a message can't be shown.
vuxel::Element SystemNotice(const std::string& text);

}  // namespace chat
