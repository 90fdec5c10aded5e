#include "avatar/editor/contentOf.h"

#include "avatar/editor/BodyColorsView.h"
#include "avatar/editor/ScalesView.h"

namespace avatar {

using namespace vuxel;

Element contentOf(PagePlace place, double width) {
  switch (categoryAt(PageTable::Redesigned, place).type) {
    case PageType::BodyColors: return make<BodyColorsView>({.width = width});
    case PageType::BodyStyle: return make<ScalesView>({});
    default: return nothing;
  }
}

}  // namespace avatar
