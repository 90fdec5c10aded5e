#include "avatar/classic/ThingsPage.h"

#include "avatar/classic/ThingCard.h"
#include "avatar/classic/ThingMenu.h"
#include "avatar/wardrobe/cardPicture.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/slices.h"
#include "common/session/Session.h"
#include "common/style/AppStyleProvider.h"
#include "packages/uikivo/GridMetrics.h"
#include "widgets/grids/GridView.h"
#include "widgets/loading/LoadingStateWrapper.h"
#include "widgets/menus/AnchoredMenu.h"
#include "widgets/scrolling/RefreshScrollingFrameWithLoadMore.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double MARGIN = 12, GAP = 8;

}  // namespace

void ThingsPage::mapState(const kelta::State& store, Props& props) {
  props.things = Things::of(store, props.place);
  props.isOnTop = getCurrentPage(store).name == AppPage::AvatarEditor;
}

void ThingsPage::willUpdate(const Props& next) {
  if (next.isOnTop && !props.isOnTop) _items = {};  // somebody comes back
}

void ThingsPage::didMount() {
  if (props.things.isMissing()) run(fetch());
}

void ThingsPage::didUpdate(const Props& previous, const ThingsPageState&) {
  if (props.isOnTop && !previous.isOnTop && props.things.isMissing()) run(fetch());
}

Promise<Done> ThingsPage::fetch() const { return thunks::FetchThings(service<Session>(), props.place); }

void ThingsPage::toggle(const ItemId& item) const {
  thunks::ToggleThing(service<Session>(), service<Analytics>().EventStream, props.place, item);
}

Element ThingsPage::render() {
  return make<widgets::LoadingStateWrapper>({.dataStatus = props.things.status,
                                             .renderOnLoaded = [this] { return renderCards(); },
                                             .onRetry = [this] { return fetch(); },
                                             .debugName = "ClassicEditor"});
}

Element ThingsPage::renderCards() {
  const std::vector<ItemId>& items = _items.follow(props.place, props.things);
  const std::string& none = categoryAt(PageTable::Classic, props.place).emptyText;
  if (items.empty() && !props.things.hasMore) {
    return TextLabel({textLook(font().Body, theme().TextMuted), Text = none.empty() ? "" : text(none), TextWrap = true,
                      Size = WHOLE, Padding = {24, 0}});
  }
  const double side = uikivo::makeCustomMetricsGetter(4, 84)(props.width - 2 * MARGIN, GAP).itemWidth;
  const auto card = [this, items](std::size_t index) {
    const ItemId item = items[index];
    const bool hasMenu = item.type == ItemType::Asset && !flags::ChinaLicensingApp();
    const auto hold = [this, item, hasMenu](const Object& held) {
      if (hasMenu) setState(&ThingsPageState::menu, HeldThing{item, widgets::anchorAt(held)});
    };
    return Child{item.text(), make<ThingCard>({.picture = cardPicture(item),
                                               .isWorn = props.things.isWorn(item),
                                               .onActivated = [this, item] { toggle(item); },
                                               .onHeld = hold})};
  };
  const Element grid = make<widgets::GridView>({.count = items.size(),
                                                .renderItem = card,
                                                .itemSize = {side, side},
                                                .gap = {GAP, GAP},
                                                .attributes = {HorizontalAlignment = Align::Start}});
  const Element list = make<widgets::RefreshScrollingFrameWithLoadMore>(
      {.frame = {.attributes = {Padding = MARGIN}, .children = {{"Things", grid}}},
       .onLoadMore = [this] { return fetch(); },
       .hasMoreRows = props.things.hasMore,
       .marksEnd = false});
  const auto toggleHeld = [this, menu = state.menu] { toggle(menu->item); };
  const auto close = [this] { setState(&ThingsPageState::menu, std::nullopt); };
  return Frame({Size = WHOLE}, {{"List", list},
                                {"Menu", state.menu ? make<ThingMenu>({.held = *state.menu,
                                                                       .isWorn = props.things.isWorn(state.menu->item),
                                                                       .onToggle = toggleHeld,
                                                                       .onClose = close})
                                                    : nothing}});
}

}  // namespace avatar
