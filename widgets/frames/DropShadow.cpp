#include "widgets/frames/DropShadow.h"

#include "common/style/AppStyleProvider.h"

Attributes widgets::dropShadow() {
  return {Image = "UniApp/9-slice/gr-shadow-strong", SliceCenter = Rect(20, 20, 32, 32),
          ImageColor = theme().DropShadow};
}
