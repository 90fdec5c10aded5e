#pragma once

#include "packages/uikivo/Style.h"
#include "packages/vuxel/Element.h"

namespace avatar {

struct TokkaSign {
  const char* image = "UniApp/icons/tokka-hex";
  double size = 0;  // 0: as high as the number
  double gap = 4;   // before the number
};

// The currency's sign and a number, as large as both.
vuxel::Element TokkaAmount(double tokka, const uikivo::TextLook& look, const Color& color, const TokkaSign& sign = {});

}  // namespace avatar
