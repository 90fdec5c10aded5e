#include "app/more/MorePage.h"

#include "app/frame/Pages.h"
#include "app/more/MoreList.h"
#include "app/more/thunks.h"
#include "common/account/thunks.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "common/navigation/slices.h"
#include "common/users/slices.h"

namespace app {

using namespace vuxel;

namespace {

const PageEntry MORE(AppPage::More, [](const PageInfo&) { return make<MorePage>({}); });

bool hasEvents(const std::vector<MoreItems>& table) {
  return std::ranges::any_of(table, [](const MoreItems& items) {
    return std::ranges::find(items, MoreItemType::Events, &MoreItem::itemType) != items.end();
  });
}

}  // namespace

void MorePage::mapState(const kelta::State& store, Props& props) {
  const Shared<User> user = store[slices::Users].get(store[slices::LocalUserId]);
  props.isPremium = user && user->isPremium();
  props.badges = store[slices::NotificationBadgeCounts];
  props.eventCount = static_cast<int>(store[slices::SponsoredEvents].size());
  props.events = thunks::SponsoredEvents.GetFetchingStatus(store);
  const Route& route = currentRoute(store);
  props.rootPage = route->front().name;
  props.page = route->back().name;
}

AppPage MorePage::pageType() const {
  return fromText<AppPage>(context<AppPolicy>().getMorePageType()).value_or(AppPage::SimplifiedMore);
}

void MorePage::didMount() { fetchEvents(); }

void MorePage::fetchEvents() {
  const bool isListed = !flags::GetFFlagUniAppMorePagePolicyFix() || hasEvents(GetItemsInPage(pageType()));
  if (isListed && props.events != RetrievalStatus::Done) run(dispatch(thunks::SponsoredEvents, service<Networking>()));
}

void MorePage::didUpdate(const Props& previous, const NoState&) {
  if (props.page != AppPage::More || previous.page == AppPage::More) return;
  fetchEvents();
  if (previous.rootPage == AppPage::More) thunks::FetchNotificationCount(service<Session>());
}

Element MorePage::render() {
  const auto countOf = [this](MoreItemType itemType) {
    switch (itemType) {
      case MoreItemType::Friends: return props.badges.MorePageFriends;
      case MoreItemType::Messages: return props.badges.MorePageMessages;
      case MoreItemType::Settings: return props.badges.MorePageSettings;
      case MoreItemType::Events: return props.eventCount;
      default: return 0;
    }
  };
  Children sections;
  int order = 0;
  for (MoreItems& items : GetItemsInPage(pageType(), props.isPremium)) {
    for (MoreItem& item : items) item.badgeCount = countOf(item.itemType);
    ++order;
    sections.push_back({std::to_string(order), MoreList(items, order)});
  }
  return make<MorePageFrame>({.children = std::move(sections)});
}

}  // namespace app
