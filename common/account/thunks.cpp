#include "common/account/thunks.h"

#include "common/account/actions.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/events/ConnectionState.h"
#include "common/http/Networking.h"
#include "common/http/askAnew.h"
#include "common/http/doOnce.h"
#include "common/screen/slices.h"
#include "common/toasts/thunks.h"
#include "engine/Local.h"
#include "engine/waitAtMost.h"
#include "packages/kelta/Store.h"

namespace {

Promise<Done> fetchBalance(Session& session) {
  const UserId userId = session.state()[slices::LocalUserId];
  const double tokka = co_await requests::EconomyGetCurrency(session.networking, userId);
  session.dispatch(actions::SetUserTokka{userId, tokka});
  co_return Done{};
}

struct Badges {  // of each only what was asked for last, or told, counts
  Newest notifications, friendRequests, messages, settings;
};

template <class Action, auto request>
Promise<Done> count(Session& session, Newest::Turn turn) {
  const int number = co_await request(session.networking);
  if (turn.isCurrent()) session.dispatch(Action{number});
  co_return Done{};
}

// The settings tell of an address that nobody has confirmed, and of a password that should be changed.
Promise<Done> countSettings(Session& session, Newest::Turn turn) {
  const auto email = requests::IsEmailVerified(session.networking);
  const auto password = requests::IsPasswordValid(session.networking);
  const int emails = co_await email ? 0 : 1;
  const int passwords = co_await password ? 0 : 1;
  if (!turn.isCurrent()) co_return Done{};
  session.dispatch(actions::SetEmailNotificationCount{emails});
  session.dispatch(actions::SetPasswordNotificationCount{passwords});
  session.dispatch(actions::SetAccountNotificationCount{emails + passwords});
  co_return Done{};
}

void renew(Session& session, Newest& badge, Promise<Done> (*ask)(Session&, Newest::Turn)) {
  const auto turn = badge.begin();
  (void)insist(
      session, [&session, ask, turn] { return ask(session, turn); }, turn);
}

Promise<Done> fetchSignUpLook(kelta::Store& store, const Networking& networking, std::string outfitId) {
  if (store.state()[slices::SignUpInfo].HumanoidDescriptionProperties.contains(outfitId)) co_return Done{};
  const AvatarDescription look = co_await requests::GetOutfit(networking, outfitId);
  store.dispatch(actions::SetHumanoidDescriptionProperties{{{outfitId, share(look)}}});
  co_return Done{};
}

Promise<Done> fetchSignUpBundles(kelta::Store& store, const Networking& networking) {
  constexpr double PATIENCE = 2;  // in seconds
  const std::vector<SignUpBundle> bundles = co_await requests::GetSignUpBundles(networking);
  std::map<std::string, Promise<Done>> looks;
  for (const SignUpBundle& bundle : bundles)
    looks.emplace(bundle.userOutfitId, thunks::FetchSignUpLook(store, networking, bundle.userOutfitId));
  co_await waitAtMost(PATIENCE, PromiseUtilities::Batch(std::move(looks)));
  store.dispatch(actions::SetSignUpBundles{bundles});
  co_return Done{};
}

struct Purchases {
  Newest paid;  // only the last one's question for the balance goes on
};

Promise<PurchaseProduct> purchase(Session& session, std::int64_t productId, PurchaseDetail detail,
                                  std::function<Promise<bool>()> isOwned) {
  const auto paid = requests::PurchaseProduct(session.networking, productId, detail);
  const PurchaseProduct reply = co_await thunks::FetchDataWithErrorToasts(
      session.store, doOnce(session, paid, PurchaseProduct{.purchased = true}, isOwned));
  const auto turn = engine::local<Purchases>().paid.begin();
  (void)askAnew(session, thunks::ApiFetchEconomyCurrency.GetFetchingStatus(session.state()), [&session, turn] {
    return turn.isCurrent() ? thunks::ApiFetchEconomyCurrency(session) : Promise<Done>();
  });
  co_return reply;
}

}  // namespace

namespace thunks {

const Fetch<Done(Session&)> ApiFetchEconomyCurrency{"EconomyCurrency", fetchBalance};
const Fetch<Done()> FetchSignUpBundles{"SignUpBundles", fetchSignUpBundles};
const Fetch<Done(std::string)> FetchSignUpLook{"SignUpLook", fetchSignUpLook};
const Fetch<::PurchaseProduct(Session&, std::int64_t, PurchaseDetail, std::function<Promise<bool>()>)> PurchaseProduct{
    "PurchaseProduct", purchase};

void FetchNotificationCount(Session& session) {
  Badges& badges = engine::local<Badges>();
  renew(session, badges.notifications, count<actions::SetNotificationCount, requests::GetUnreadNotificationCount>);
  renew(session, badges.friendRequests, count<actions::SetFriendRequestsCount, requests::GetFriendRequestsCount>);
  renew(session, badges.messages, count<actions::SetUnreadMessageCount, requests::GetUnreadMessageCount>);
  renew(session, badges.settings, countSettings);
}

void HearNotificationCount(kelta::Store& store, int count) {
  engine::local<Badges>().notifications.drop();
  store.dispatch(actions::SetNotificationCount{count});
}

void SetPurchaseErrorToast(kelta::Store& store, PurchaseErrors error) {
  ShowToast(store, {.toastType = ToastType::PurchaseMessage,
                    .toastMessage = std::string(PurchaseErrorLocalizationKeys(error))});
}

void ClearUserSpecificData(kelta::Store& store) {
  store.reset({&slices::ScreenSize, &slices::DeviceOrientation, &slices::FormFactor, &slices::GlobalGuiInset,
               &slices::GlobalContextMenuInset, &slices::TopBar, &slices::AuthenticationStatus,
               &slices::ConnectionState});
}

}  // namespace thunks
