#include "shell/packages/openPackage.h"

#include "common/http/askAnew.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/waitAtMost.h"
#include "shell/account/BalanceLabel.h"
#include "shell/account/confirmPurchase.h"
#include "shell/account/slices.h"
#include "shell/account/thunks.h"
#include "shell/elements/Spinner.h"
#include "shell/look/Look.h"
#include "shell/look/groupDigits.h"
#include "shell/packages/actions.h"
#include "shell/packages/slices.h"
#include "shell/packages/thunks.h"
#include "shell/panels/ask.h"
#include "shell/panels/messages.h"
#include "shell/screens/actions.h"

namespace shell {

namespace {

constexpr Vector2 PICTURE{642, 642};  // it covers its place in the panel

enum class Way : std::uint8_t { Close, ConsoleStore, GetTokka, Buy };

struct PackageOffer {
  Shared<Package> package;
  bool isOwned = false;
  Way way = Way::Close;
  bool isOpen = false;  // its panel has come already, and waited for the rest
};

// The newest that is known: the list on the screen may tell yesterday's price.
PackageOffer offerOf(const kelta::State& state, const AssetId& id) {
  const Shared<PackageShelf> shelf = state[slices::Packages].shelfOf(id);
  if (!shelf) return {};
  const Shared<Package> package = shelf->find(id);
  if (shelf->owned.contains(id)) return {package, true};
  if (!package->price) return {package, false, package->storePage().empty() ? Way::Close : Way::ConsoleStore};
  const auto balance = state[slices::Balances].console;
  return {package, false, balance && *balance < *package->price ? Way::GetTokka : Way::Buy};
}

Words amountOf(const PackageOffer& offer) {
  const int price = offer.package->price.value_or(0);
  const std::string amount = groupDigits(std::to_string(price));
  if (offer.isOwned)
    return price > 0 ? Words("Shell.PurchasedThisPhrase", {{"price", amount}}) : "Shell.AlreadyOwnedPhrase";
  if (!offer.package->price) return {};
  return price == 0 ? "Shell.FreeWord" : Words::asTheyStand(amount);
}

vuxel::Element balance() { return vuxel::make<BalanceLabel>({.attributes = {At = {0, WHOLE}}}); }

PanelContent waitingPanelOf(const Package& package) {
  return {.picture = package.picture(),
          .pictureSize = PICTURE,
          .pictureGround = colors::TILE,
          .details = vuxel::make<Spinner>({}),
          .report = {}};
}

PanelContent panelOf(const PackageOffer& offer) {
  const Package& package = *offer.package;
  const char* const button = offer.way == Way::Close      ? "Shell.OkWord"
                             : offer.way == Way::GetTokka ? "Shell.GetTokkaPhrase"
                             : package.price == 0         ? "Shell.TakeWord"
                                                          : "Shell.BuyWord";
  const bool hasPrice = !offer.isOwned && package.price;
  return {.title = package.name.empty() ? Words("Shell.UnknownWord") : Words::asTheyStand(package.name),
          .text = Words::asTheyStand(package.description),
          .amount = amountOf(offer),
          .amountIcon = hasPrice ? "kvrasset://textures/ui/Shell/Icons/TOKKAIcon@1080.png" : "",
          .buttons = {button},
          .picture = package.picture(),
          .pictureSize = PICTURE,
          .pictureGround = offer.isOwned ? colors::OWNED_TILE : colors::TILE,
          .corner = balance(),
          .sound = offer.isOpen ? std::nullopt : std::optional(Sound::OverlayOpen),
          .report = {{"WidgetName", "PurchasePackagePrompt"},
                     {"AssetId", package.id},
                     {"IsOwned", offer.isOwned ? "true" : "false"}}};
}

bool isBalanceKnown(const Session& session) { return session.state()[slices::Balances].console.has_value(); }

Promise<Done> askAbout(Session& session, AssetId id) {
  co_await thunks::FetchBalances(session).outcome();
  if (offerOf(session.state(), id).way == Way::GetTokka)  // it may be theirs, and the Tokka went for it
    co_await thunks::AskWhoseItIs(session, id).outcome();
  co_return Done{};
}

// Which way it goes hangs on what they have. Nothing for whoever did not wait for it.
Promise<PackageOffer> offered(Session& session, AssetId id) {
  const PackageOffer now = offerOf(session.state(), id);
  const Shared<PackageShelf> shown = session.state()[slices::Packages].shown;
  if (now.isOwned && !shown->owned.contains(id)) session.dispatch(actions::SetPackageOwned{id});
  if (now.way != Way::Buy && now.way != Way::GetTokka) co_return now;
  PanelContent panel = waitingPanelOf(*now.package);
  panel.corner = balance();
  if (!co_await waitFor(session.store, askAbout(session, id), std::move(panel))) co_return PackageOffer();
  PackageOffer offer = offerOf(session.state(), id);
  offer.isOpen = true;
  co_return offer;
}

// Until they press its button, or another one would be right: Tokka that was paid for comes late. False: they have left
// by B.
Promise<bool> showOffer(Session& session, PackageOffer offer) {
  Connection following;
  const auto change = Promise<Done>::create([&](const Resolver<Done>& resolver) {
    following = session.store.changed.connect([resolver, offer](const kelta::State& now, const kelta::State&) {
      if (offerOf(now, offer.package->id).way != offer.way) resolver.resolve({});
    });
  });
  co_return co_await waitFor(session.store, change, panelOf(offer));
}

// False: the answer may be lost, and whoever waited can do something else meanwhile.
Promise<bool> waitForPurchase(Session& session, Shared<Package> package, Promise<Result<Done>> purchase) {
  constexpr double PATIENCE = 15;
  PanelContent content = waitingPanelOf(*package);
  content.title = "Shell.PurchasingTitle";
  content.sound = {};
  const auto panel = showPanel(session.store, std::move(content));
  co_await waitAtMost(PATIENCE, purchase);
  co_return purchase.isSettled();
}

Promise<Done> buy(Session& session, Shared<Package> package) {
  const auto purchase = thunks::BuyPackage(session, package->id, package->price).outcome();
  const bool isAwaited = co_await waitForPurchase(session, package, purchase);
  const bool isBought = (co_await purchase).isSuccess();
  (void)askAnew(session, thunks::FetchBalances.GetFetchingStatus(session.state()),
                [&session] { return thunks::FetchBalances(session); });
  if (!isBought) {
    const auto latest = thunks::FetchPackages(session).outcome();  // it may cost something else by now, or be gone
    co_await tell(session.store, messages::BUY_PACKAGE);
    if (latest.isSettled()) session.dispatch(actions::ShowLatestPackages{});  // later the list would move under them
  } else {
    play(Sound::PurchaseSuccess);
    if (isAwaited) co_await wearPackage(session, package->id);  // else they may wear something else by now
  }
  co_return Done{};
}

// For whoever comes back to see what has become of it.
Promise<Done> joinPurchase(Session& session, Shared<Package> package) {
  const auto purchase = thunks::BuyPackage(session, package->id, package->price).outcome();
  if (co_await waitForPurchase(session, package, purchase) && (co_await purchase).isSuccess())
    co_await wearPackage(session, package->id);
  co_return Done{};
}

}  // namespace

Promise<Done> openPackage(Session& session, AssetId packageId) {
  const Shared<Package> pressed = offerOf(session.state(), packageId).package;
  if (pressed && thunks::BuyPackage.GetFetchingStatus(session.state(), packageId) == RetrievalStatus::Fetching)
    co_return co_await joinPurchase(session, pressed);
  for (;;) {
    const PackageOffer offer = co_await offered(session, packageId);
    if (!offer.package || !co_await showOffer(session, offer)) break;
    if (offerOf(session.state(), packageId).way != offer.way) continue;  // not what they have read on the button
    if (offer.way == Way::GetTokka) {
      session.dispatch(actions::CloseScreensAbove{Screen::Hub});
      session.dispatch(actions::SelectTab{HubTab::Catalog});
    } else if (offer.way == Way::ConsoleStore) {
      if (const auto& bridge = engine::current().host().console.bridge)
        co_await bridge->showProduct(offer.package->storePage()).outcome();
    } else if (offer.way == Way::Buy) {
      const Package& package = *offer.package;
      if (!isBalanceKnown(session)) {
        co_await tell(session.store, messages::BUY_PACKAGE);
        continue;  // and asks for it anew
      }
      if (!co_await confirmPurchase(session.store, {.productId = package.id,
                                                    .name = package.name,
                                                    .cost = *package.price,
                                                    .picture = package.picture(),
                                                    .pictureSize = PICTURE,
                                                    .pictureGround = colors::TILE}))
        continue;
      co_await buy(session, offer.package);
    }
    break;
  }
  co_return Done{};
}

Promise<Done> wearPackage(Session& session, AssetId packageId) {
  const auto wearing = co_await thunks::WearPackage(session, packageId).outcome();
  if (!wearing.isSuccess()) co_await tell(session.store, messages::WEAR_PACKAGE);
  co_return Done{};
}

}  // namespace shell
