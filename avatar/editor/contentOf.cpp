/*
 * Chooses the view for an open category by its page type, always looked up in the redesigned
 * table.
 */
#include "avatar/editor/contentOf.h"

#include "avatar/editor/BodyColorsView.h"
#include "avatar/editor/EmotesView.h"
#include "avatar/editor/ItemsList.h"
#include "avatar/editor/ScalesView.h"

namespace avatar {

using namespace vuxel;

Element contentOf(PagePlace place, double width) {
  switch (categoryAt(PageTable::Redesigned, place).type) {
    case PageType::Emotes: return make<EmotesView>({.place = place, .width = width});
    case PageType::BodyColors: return make<BodyColorsView>({.width = width});
    case PageType::BodyStyle: return make<ScalesView>({});
    // Any type without a case of its own is shown as a list of items for that place.
    default: return make<ItemsList>({.place = place, .width = width});
  }
}

}  // namespace avatar
