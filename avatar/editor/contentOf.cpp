#include "avatar/editor/contentOf.h"

namespace avatar {

using namespace vuxel;

Element contentOf(PagePlace place, double /*width*/) {
  switch (categoryAt(PageTable::Redesigned, place).type) {
    default: return nothing;
  }
}

}  // namespace avatar
