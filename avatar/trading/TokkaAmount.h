#pragma once

#include "packages/uikivo/Style.h"
#include "packages/vuxel/Element.h"

namespace avatar {

// The currency's sign and a number, as large as both.
vuxel::Element TokkaAmount(double tokka, const uikivo::TextLook& look, const Color& color,
                           const char* sign = "UniApp/icons/tokka-hex");

}  // namespace avatar
