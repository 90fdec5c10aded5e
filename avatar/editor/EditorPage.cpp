#include "avatar/editor/EditorPage.h"

#include "avatar/editor/EmotesView.h"
#include "avatar/editor/contentOf.h"
#include "avatar/frame/AvatarExperienceView.h"
#include "avatar/frame/NavigationFrame.h"
#include "avatar/pages/slices.h"
#include "avatar/pages/thunks.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/detailsPages.h"
#include "common/analytics/Analytics.h"
#include "common/screen/slices.h"
#include "widgets/top_bar/TopBar.h"

namespace avatar {

using namespace vuxel;

void EditorPage::mapState(const kelta::State& store, Props& props) {
  props.place = openPlace(store, PageTable::Redesigned);
  props.screen = store[slices::ScreenSize];
}

void EditorPage::open(PagePlace place) const {
  const bool isOtherCategory = place.category != props.place.category;
  dispatch(thunks::OpenCategory, service<Analytics>().EventStream, PageTable::Redesigned, place);
  if (!isOtherCategory && !service<kelta::Store>().state()[slices::TryOn].item) return;
  dispatch(actions::ClearSelectedItem{});
  dispatch(thunks::CloseAllItemDetails);
}

Element EditorPage::render() {
  const Element content = contentOf(props.place, AvatarExperienceView::widthOfList(props.screen));
  const Category& category = categoryAt(PageTable::Redesigned, props.place);
  const double top = category.type == PageType::Emotes ? EmotesView::STRIP : 0;
  return make<AvatarExperienceView>(
      {.table = PageTable::Redesigned,
       .topBar = make<widgets::TopBar>({.showCatalogButton = true, .showNotifications = true}),
       .list = make<NavigationFrame>(
           {.table = PageTable::Redesigned,
            .place = props.place,
            .onSelected = [this](PagePlace place) { open(place); },
            .content =
                Frame({Size = WHOLE},
                      {{category.name, content},
                       {"Corner", Frame({Position = {0, top}, Size = WHOLE},
                                        {{"Expand", make<ExpandButton>({.table = PageTable::Redesigned})}})}})})});
}

}  // namespace avatar
