#include "shell/packages/thunks.h"

#include <algorithm>

#include "avatar/wardrobe/thunks.h"
#include "common/configuration/Features.h"
#include "common/http/Networking.h"
#include "common/http/askAnew.h"
#include "common/http/doOnce.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "engine/waitAtMost.h"
#include "shell/account/SessionSignals.h"
#include "shell/packages/Outfits.h"
#include "shell/packages/actions.h"
#include "shell/packages/slices.h"
#include "shell/pictures/onceDrawn.h"

namespace shell {

namespace {

struct Turns {
  Busy buying;
  Newest wearing, pictures;
};
Turns& turns() { return engine::local<Turns>(); }

using PackageList = std::vector<Package>;

constexpr double PATIENCE = 3;  // in seconds, of whoever has nothing to look at yet

Promise<Done> addParts(Session& session, Promise<Package> late) {
  const Package package = co_await late;
  if (!package.parts.empty())
    session.dispatch(actions::SetPackageParts{package.id, package.parts, package.description});
  co_return Done{};
}

// As far as it is known soon: parts and descriptions that come later are added to the shelf.
Promise<std::vector<Shared<Package>>> complete(Session& session, PackageList packages) {
  std::vector<Promise<Package>> all;
  for (const Package& package : packages) all.push_back(requests::CompletePackage(session.networking, package));
  co_await waitAtMost(PATIENCE, Promise<Package>::all(all));
  std::vector<Shared<Package>> found;
  for (std::size_t i = 0; i < all.size(); ++i) {
    const bool isLate = !all[i].isSettled();
    found.push_back(share(isLate ? packages[i] : co_await all[i]));
    if (isLate) (void)addParts(session, all[i]);
  }
  co_return found;
}

Promise<Shared<PackageShelf>> load(Session& session) {
  const auto catalog = requests::GetConsolePackages(session.networking);
  const PackageList own = co_await requests::GetOwnedPackages(session.networking, session.userId());
  PackageShelf shelf;
  for (const Package& package : own) shelf.owned.insert(package.id);
  if (!session.state()[slices::Packages].latest) {
    co_await waitAtMost(PATIENCE, catalog);
    if (!catalog.isSettled() || !(co_await catalog.outcome()).isSuccess()) {
      const auto mine = co_await complete(session, own);
      session.dispatch(actions::SetPackages{share(PackageShelf{mine, shelf.owned, false})});
    }
  }
  PackageList all = co_await catalog;
  std::set<AssetId> sold;
  for (const Package& package : all) sold.insert(package.id);
  std::ranges::copy_if(own, std::back_inserter(all), [&](const Package& one) { return !sold.contains(one.id); });
  shelf.packages = co_await complete(session, std::move(all));
  co_return share(std::move(shelf));
}

Promise<Done> drawPicture(Session& session) {
  const auto turn = turns().pictures.begin();
  const auto ask = [&session] { return requests::GetAvatarPicture(session.networking, session.userId()); };
  const auto address = co_await onceDrawn(session, ask).outcome();
  if (turn.isCurrent()) session.dispatch(actions::SetOwnPicture{address.isSuccess() ? address.unwrap() : ""});
  co_return Done{};
}

Promise<Done> fetch(Session& session) {
  const bool hasPicture = !session.state()[slices::Packages].picture.empty();
  if (!hasPicture) (void)thunks::RedrawOwnPicture(session);
  const auto purchases = [&session] { return session.state()[slices::Packages].purchases; };
  Shared<PackageShelf> shelf;
  int before = 0;
  do {
    before = purchases();
    shelf = co_await load(session);
  } while (purchases() != before);
  session.dispatch(actions::SetPackages{shelf});
  if (hasPicture) (void)drawPicture(session);
  co_return Done{};
}

Package known(const Session& session, const AssetId& id) {
  const Shared<PackageShelf> shelf = session.state()[slices::Packages].shelfOf(id);
  if (!shelf) throw Failure("There is no package " + id);
  return *shelf->find(id);
}

Promise<std::vector<AssetId>> partsOf(Session& session, AssetId id) {
  std::vector<AssetId> parts = known(session, id).parts;
  if (parts.empty()) {  // they could not be had when the list came
    parts = co_await requests::GetPackageParts(session.networking, id);
    session.dispatch(actions::SetPackageParts{id, parts});
  }
  if (parts.empty()) throw Failure("Without its parts they would wear nothing at all");
  co_return parts;
}

void setOwned(Session& session, const AssetId& id) {
  session.dispatch(actions::SetPackageOwned{id});
  sessionSignals().bought.fire(id);
}

Promise<bool> owns(Session& session, AssetId id) {
  const PackageList owned = co_await requests::GetOwnedPackages(session.networking, session.userId());
  co_return std::ranges::find(owned, id, &Package::id) != owned.end();
}

Promise<Done> buy(Session& session, AssetId id, std::optional<int> price) {
  std::unique_ptr<Busy::Guard> turn;
  while (!(turn = turns().buying.enter())) co_await turns().buying.idle();
  Package package = known(session, id);
  if (package.productId.empty()) package = co_await requests::CompletePackage(session.networking, package);
  package.price = price;  // the lists may tell another one by now
  const auto isTheirs = [&session, id] { return owns(session, id); };
  const auto answer =
      co_await doOnce(session, requests::PurchasePackage(session.networking, package), true, isTheirs).outcome();
  const bool isBought = answer.isSuccess() && answer.unwrap();
  if (!isBought && !co_await isTheirs()) throw Failure("The package was not bought");  // nor yesterday
  setOwned(session, id);
  co_return Done{};
}

}  // namespace

const Fetch<Done(Session&)> thunks::FetchPackages{"Packages", fetch};
const Fetch<Done(Session&, AssetId, std::optional<int>)> thunks::BuyPackage{"BuyPackage", buy};

Promise<Done> thunks::WearPackage(Session& session, AssetId packageId) {
  const auto wish = turns().wearing.begin();
  const auto worn = co_await avatar::thunks::WearAssets(session, partsOf(session, packageId)).outcome();
  if (wish.isCurrent()) (void)worn.unwrap();
  if (worn.isSuccess()) (void)RedrawOwnPicture(session);
  co_return Done{};
}

Promise<Done> thunks::AskWhoseItIs(Session& session, AssetId packageId) {
  if (co_await owns(session, packageId)) session.dispatch(actions::SetPackageOwned{packageId});
  co_return Done{};
}

Promise<Done> thunks::RedrawOwnPicture(Session& session) {
  session.dispatch(actions::DrawOwnPicture{});
  return drawPicture(session);
}

Promise<Done> thunks::FetchOwnLook(Session& session) {
  (void)avatar::thunks::GetAvatarData(session);
  return RedrawOwnPicture(session);
}

namespace {

// Keeps the packages fresh, and hears of those that are worn, or that the console's store has sold.
class PackageKeeper final : public Owner {
 public:
  explicit PackageKeeper(Session& session) : _session(session) {
    run(keepFresh());
    listen(engine::current().host().app.resumed, [this] {  // the clock has stood, but not the world's
      if (engine::wallTime() - _askedAt >= interval()) run(keepFresh());
    });
    listen(session.store.changed, [this](const kelta::State& now, const kelta::State& before) {
      const Shared<avatar::Avatar>&saved = now[avatar::slices::SavedAvatar],
            &savedBefore = before[avatar::slices::SavedAvatar];
      if (savedBefore && saved != savedBefore) follow(packageOf(now, saved), packageOf(now, savedBefore));
    });
    if (const auto& bridge = engine::current().host().console.bridge) {
      listen(bridge->consumed, [this](int result, const std::vector<engine::ConsumedItem>& items) {
        constexpr int CREDITED = 3;
        if (result == CREDITED) run(receive(items));
      });
    }
  }
  ~PackageKeeper() override = default;

 private:
  void follow(const AssetId& worn, const AssetId& wornBefore) {  // as the service has it
    if (worn.empty() || worn == wornBefore) return;
    _session.dispatch(actions::SetWornOutfit{});
    sessionSignals().worn.fire(worn);
  }
  static double interval() { return std::max(flags::AvatarPaneRefreshInterval(), 1.0); }
  Promise<Done> keepFresh() {
    const auto turn = _turns.begin();
    while (turn.isCurrent()) {
      _askedAt = engine::wallTime();
      co_await askUntilAnswered<Done>(_session, [this] { return thunks::FetchPackages(_session); });
      co_await wait(interval());
    }
    co_return Done{};
  }
  Promise<Done> receive(std::vector<engine::ConsumedItem> items) {
    std::erase_if(items, [](const engine::ConsumedItem& item) { return item.type != "Avatar"; });
    if (items.empty()) co_return Done{};
    const auto shelf = [this] { return _session.state()[slices::Packages].latest; };
    if (!shelf() || !shelf()->hasCatalog) co_await thunks::FetchPackages(_session).outcome();
    for (const engine::ConsumedItem& item : items) {
      if (shelf() && shelf()->find(item.assetId)) setOwned(_session, item.assetId);
    }
    co_return Done{};
  }

  Session& _session;
  double _askedAt = 0;
  Newest _turns;
};

const WhileSignedIn PACKAGES{
    Program::Shell, [](Session& session) -> std::shared_ptr<void> { return std::make_shared<PackageKeeper>(session); }};

}  // namespace

}  // namespace shell
