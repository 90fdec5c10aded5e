#include "app/more/thunks.h"

#include <algorithm>

#include "common/account/actions.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/games/actions.h"
#include "common/games/requests.h"
#include "common/http/Networking.h"
#include "common/thumbnails/thunks.h"
#include "common/toasts/thunks.h"
#include "packages/kelta/Store.h"

namespace app {

namespace {

constexpr const char* DEV_SUBS = "DevSubs";

Promise<Done> fetchEvents(kelta::Store& store, const Networking& networking) {
  const std::vector<SponsoredEvent> events = co_await requests::GetSponsoredEvents(networking);
  store.dispatch(actions::SetSponsoredEvents{events});
  co_return Done{};
}

Promise<std::vector<DevSub>> subscriptions(const Networking& networking, UserId userId, DevSubStatus status) {
  std::vector<DevSub> all;
  for (PageCursor at; !at.isAtEnd();) {
    requests::DevSubsPage page = co_await requests::GetDevSubs(networking, userId, status, at);
    at = at.after(std::move(page.nextPageCursor), !page.devSubs.empty());
    all.insert(all.end(), page.devSubs.begin(), page.devSubs.end());
  }
  co_return all;
}

Promise<std::vector<DevSub>> subscriptions(const Networking& networking, UserId userId) {
  const auto active = subscriptions(networking, userId, DevSubStatus::Active);
  const auto inactive = subscriptions(networking, userId, DevSubStatus::Inactive);
  std::vector<DevSub> all = co_await active;
  for (DevSub& devSub : co_await inactive) all.push_back(std::move(devSub));
  co_return all;
}

Promise<Done> fetchSubscriptions(kelta::Store& store, const Networking& networking) {
  const std::vector<DevSub> devSubs = co_await subscriptions(networking, store.state()[slices::LocalUserId]);
  immo::Map<std::string, DevSub> byId;
  std::set<UniverseId> games;
  for (const DevSub& devSub : devSubs) {
    byId = byId.set(devSub.id, devSub);
    games.insert(devSub.gameId);
  }
  store.dispatch(actions::SetDevSubs{byId});
  (void)thunks::ApiFetchGameIcons(store, networking, {games.begin(), games.end()});
  co_return Done{};
}

DevSub subscription(const kelta::Store& store, const std::string& id) { return store.state()[slices::DevSubs].get(id); }

// What the site holds after a request whose answer was lost. When it does not say, the page asks at the next visit.
Promise<DevSub> askSite(kelta::Store& store, const Networking& networking, DevSub devSub) {
  try {
    const std::vector<DevSub> all = co_await subscriptions(networking, store.state()[slices::LocalUserId]);
    const auto found = std::ranges::find(all, devSub.id, &DevSub::id);
    if (found != all.end()) co_return *found;
  } catch (const Failure&) {
    if (thunks::DevSubs.GetFetchingStatus(store.state()) != RetrievalStatus::Fetching)
      store.dispatch(actions::UpdateFetchingStatus{fetchKey(DEV_SUBS), std::nullopt});
  }
  devSub.isAutoRenewing = devSub.isRenewingOnSite;
  co_return devSub;
}

// One request at a time, until the site agrees with the last wish: no reply that comes late can say what no longer
// holds.
Promise<Done> saveRenewal(kelta::Store& store, const Networking& networking, std::string id) {
  for (DevSub devSub = subscription(store, id); devSub.isAutoRenewing != devSub.isRenewingOnSite;) {
    const bool wish = devSub.isAutoRenewing;
    bool isUnknown = false;
    try {
      co_await requests::DevSubsPatchDevSub(networking, id, wish);
      devSub = subscription(store, id);
      devSub.isRenewingOnSite = wish;
    } catch (const Failure& failure) {
      devSub = subscription(store, id);
      devSub.isAutoRenewing = devSub.isRenewingOnSite;
      isUnknown = mayHaveBeenDone(failure);
      if (!isUnknown) thunks::SetNetworkingErrorToast(store, failure);
    }
    if (isUnknown) {
      devSub = co_await askSite(store, networking, devSub);
      if (devSub.isRenewingOnSite != wish) thunks::SetNetworkingErrorToast(store, Failure("The wish was lost"));
    }
    store.dispatch(actions::SetDevSub{devSub});
  }
  co_return Done{};
}
constexpr Fetch<Done(std::string)> SAVE_RENEWAL{"DevSubRenewal", saveRenewal};

}  // namespace

const Fetch<Done()> thunks::SponsoredEvents{"SponsoredEvents", fetchEvents};
// Its page shows neither that it loads nor that it has failed.
const Fetch<Done()> thunks::DevSubs{DEV_SUBS, [](kelta::Store& store, const Networking& networking) {
                                      return FetchDataWithErrorToasts(store, fetchSubscriptions(store, networking));
                                    }};

void thunks::PatchDevSub(kelta::Store& store, const Networking& networking, const std::string& id,
                         bool isAutoRenewing) {
  DevSub devSub = subscription(store, id);
  devSub.isAutoRenewing = isAutoRenewing;
  store.dispatch(actions::SetDevSub{devSub});
  (void)SAVE_RENEWAL(store, networking, id);
}

}  // namespace app
