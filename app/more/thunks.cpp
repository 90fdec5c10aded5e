#include "app/more/thunks.h"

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

Promise<Done> fetchSubscriptions(kelta::Store& store, const Networking& networking) {
  const UserId userId = store.state()[slices::LocalUserId];
  const auto active = subscriptions(networking, userId, DevSubStatus::Active);
  const auto inactive = subscriptions(networking, userId, DevSubStatus::Inactive);
  std::vector<DevSub> devSubs = co_await active;
  for (DevSub& devSub : co_await inactive) devSubs.push_back(std::move(devSub));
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

void renew(kelta::Store& store, const std::string& id, bool isAutoRenewing) {
  const kelta::State state = store.state();
  if (const DevSub* const known = state[slices::DevSubs].find(id)) {
    DevSub devSub = *known;
    devSub.isAutoRenewing = isAutoRenewing;
    store.dispatch(actions::SetDevSub{devSub});
  }
}

}  // namespace

const Fetch<Done()> thunks::SponsoredEvents{"SponsoredEvents", fetchEvents};
// Its page shows neither that it loads nor that it has failed.
const Fetch<Done()> thunks::DevSubs{"DevSubs", [](kelta::Store& store, const Networking& networking) {
                                      return FetchDataWithErrorToasts(store, fetchSubscriptions(store, networking));
                                    }};

Promise<Done> thunks::PatchDevSub(kelta::Store& store, const Networking& networking, std::string id,
                                  bool isAutoRenewing) {
  renew(store, id, isAutoRenewing);
  try {
    co_await requests::DevSubsPatchDevSub(networking, id, isAutoRenewing);
  } catch (const Failure& failure) {
    renew(store, id, !isAutoRenewing);
    SetNetworkingErrorToast(store, failure);
  }
  co_return Done{};
}

}  // namespace app
