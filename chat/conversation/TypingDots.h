#pragma once

#include "packages/vuxel/Element.h"

namespace chat {

vuxel::Element TypingDots(Vector2 size);  // somebody writes

}  // namespace chat
