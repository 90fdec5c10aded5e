#include "app/more/thunks.h"

#include <algorithm>

#include "common/account/actions.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/games/actions.h"
#include "common/games/requests.h"
#include "common/http/Networking.h"
#include "common/http/Switch.h"
#include "common/session/lastSaves.h"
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

Promise<std::vector<DevSub>> subscriptions(const Networking& networking, UserId userId) {
  const auto active = subscriptions(networking, userId, DevSubStatus::Active);
  const auto inactive = subscriptions(networking, userId, DevSubStatus::Inactive);
  std::vector<DevSub> all = co_await active;
  for (DevSub& devSub : co_await inactive) all.push_back(std::move(devSub));
  co_return all;
}

std::string renewalKey(const std::string& id) { return "DevSubRenewal" + id; }

Promise<Done> fetchSubscriptions(Session& session) {
  const SwitchesBefore before;
  std::vector<DevSub> devSubs = co_await subscriptions(session.networking, session.state()[slices::LocalUserId]);
  immo::Map<std::string, DevSub> byId;
  std::set<UniverseId> games;
  for (DevSub& devSub : devSubs) {
    devSub.isAutoRenewing = before.isOn(renewalKey(devSub.id), devSub.isAutoRenewing);
    byId = byId.set(devSub.id, devSub);
    games.insert(devSub.gameId);
  }
  session.dispatch(actions::SetDevSubs{byId});
  (void)thunks::ApiFetchGameIcons(session.store, session.networking, {games.begin(), games.end()});
  co_return Done{};
}

Promise<bool> isRenewing(const Networking& networking, UserId userId, std::string id) {
  const std::vector<DevSub> all = co_await subscriptions(networking, userId);
  const auto found = std::ranges::find(all, id, &DevSub::id);
  co_return found != all.end() && found->isAutoRenewing;
}

}  // namespace

const Fetch<Done()> thunks::SponsoredEvents{"SponsoredEvents", fetchEvents};
const Fetch<Done(Session&)> thunks::DevSubs{"DevSubs", fetchSubscriptions};

void thunks::PatchDevSub(Session& session, const std::string& id, bool isAutoRenewing) {
  const auto show = [&session, id](bool isOn) {
    const kelta::State state = session.state();
    const DevSub* const known = state[slices::DevSubs].find(id);
    if (!known) return;  // a list that came meanwhile does not have it any more
    DevSub devSub = *known;
    devSub.isAutoRenewing = isOn;
    session.dispatch(actions::SetDevSub{devSub});
  };
  const auto send = [&session, id](bool isOn) { return requests::DevSubsPatchDevSub(session.networking, id, isOn); };
  const auto ask = [&session, id] { return isRenewing(session.networking, session.userId(), id); };
  const Switch renewal = {.key = renewalKey(id), .show = show, .send = send, .ask = ask};
  const Promise<Done> turned = turn(session, renewal, isAutoRenewing);
  holdLogOut(turned);  // nobody shall pay on for what they have given up
  (void)FetchDataWithErrorToasts(session.store, turned);
}

}  // namespace app
