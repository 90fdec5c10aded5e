#include "app/host_events/AccountEventReceiver.h"

#include "app/frame/thunks.h"
#include "app/sign_in/thunks.h"
#include "base/Text.h"
#include "common/account/actions.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/account/thunks.h"
#include "common/configuration/Features.h"
#include "common/events/KivoraEventReceiver.h"
#include "common/events/StorageKeys.h"
#include "common/games/slices.h"
#include "common/games/thunks.h"
#include "common/http/askAnew.h"
#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "common/toasts/thunks.h"
#include "common/users/actions.h"
#include "common/users/thunks.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/kelta/Store.h"

namespace app {

namespace {

constexpr double GAME_LAG = 3;  // in seconds: what was played, and bought there, shows up late

engine::Host& host() { return engine::current().host(); }

Promise<Done> fetchRecentGames(Session& session) {
  const std::string recent = "MyRecent";
  co_await thunks::ApiFetchSortTokens(session, Constants::GameSortGroups::HomeGames);
  if (!session.state()[slices::GameSorts].contains(recent)) co_return Done{};  // who has played nothing has none
  // A list that is on its way since somebody came back was asked for too early.
  if (thunks::ApiFetchGamesData.GetFetchingStatus(session.state(), recent) == RetrievalStatus::Fetching)
    co_await thunks::ApiFetchGamesData(session, recent).outcome();
  co_return co_await thunks::RefreshGameSorts(session, {}, recent);
}

Promise<Done> fetchTheme(Session& session, Newest::Turn turn) {
  const std::string theme = co_await requests::FetchTheme(session.networking, session.userId());
  if (!turn.isCurrent()) co_return Done{};
  if (flags::UniAppStartupEnabled()) host().memory.set(std::string(toText(MemStorageKeys::ThemeUpdate)), theme);
  host().native.theme.set(theme);
  co_return Done{};
}

}  // namespace

AccountEventReceiver::AccountEventReceiver(Session& session) : _session(session), _store(session.store) {
  followPlayer();
  listen(host().players.local.changed, [this] { followPlayer(); });
  listen(host().players.membershipChanged, [this] { followPlayer(); });

  keep(observeEvent("UpdateNotificationBadge", [this](const Json& detail, const std::string& detailType) {
    const auto count = toNumber<int>(detail["badgeString"].id().value_or(""));
    if (detailType == "NotificationIcon" && count && *count >= 0) thunks::HearNotificationCount(_store, *count);
  }));
  keep(observeEvent("AppInput", [this](const Json&, const std::string& detailType) {
    if (detailType == "Focused") after(GAME_LAG, [this] { fetchTracesOfGame(); });
  }));
  keep(observeEvent("UserThemeTypeChangeNotification", [this](const Json& detail, const std::string&) {
    if (detail["Type"].text() != "ThemeUpdate") return;
    const auto turn = _themes.begin();
    (void)insist(
        _session, [&session = _session, turn] { return fetchTheme(session, turn); }, turn);
  }));
  if (flags::UniAppStartupEnabled()) followStorage();
}

void AccountEventReceiver::followPlayer() {
  const auto& player = host().players.local.get();
  if (!player) return;
  const bool isSignedIn = player->id != "0";
  if (!isSignedIn && !flags::UniAppStartupEnabled()) return;  // the host's own log-in follows
  const bool isNew = player->id != _session.userId();
  if (isNew) thunks::EndSession(_session);
  if (!isSignedIn) return;
  if (isNew) _session.begin(player->id);
  _store.dispatch(actions::SetLocalUserId{player->id});
  _store.dispatch(actions::SetLocalUserUnder13{player->under13});
  User user = User::fromData(player->id, player->name, false);
  user.membership = player->membership;
  _store.dispatch(actions::AddUsers{{{user.id, share(user)}}});
  if (!isNew) return;
  WhileSignedIn::startAll(Program::App, _session);
  thunks::PreloadApplicationData(_session);
  (void)thunks::Welcome(_session);
}

void AccountEventReceiver::fetchTracesOfGame() {
  if (_session.userId().empty()) return;
  const auto turn = _games.begin();
  (void)insist(
      _session, [&session = _session] { return thunks::ApiFetchEconomyCurrency(session); }, turn);
  (void)insist(
      _session, [&session = _session] { return fetchRecentGames(session); }, turn);
}

// What the host's own screens have chosen, and what it hears from the network.
void AccountEventReceiver::followStorage() {
  const auto setLocale = [](const std::string& locale) {
    if (!locale.empty()) host().locale.current.set(locale);
  };
  const std::string localeKey(toText(LocalStorageKey::KivoraLocaleId));
  setLocale(host().storage.get(localeKey));
  listen(host().storage.changed, [localeKey, setLocale](const std::string& key, const std::string& value) {
    if (key == localeKey) setLocale(value);
    if (key == toText(LocalStorageKey::AuthenticatedTheme) && !value.empty()) host().native.theme.set(value);
  });
  keep(host().memory.bind(std::string(toText(MemStorageKeys::ThemeUpdate)), [](const std::string& theme) {
    if (!theme.empty()) host().native.theme.set(theme);
  }));
  const std::string eventKey(toText(MemStorageKeys::NativeShellEvent));
  keep(host().memory.bind(eventKey, [this, eventKey](const std::string& value) {
    if (value.empty()) return;
    if (value == "NETWORK_ERROR_401") run(signOut());
    host().memory.remove(eventKey);
  }));
}

// Why one is out is told after the log-out, which clears away what a page has just said. Who wanted it knows.
Promise<Done> AccountEventReceiver::signOut() {
  if (_session.userId().empty()) co_return Done{};
  co_await thunks::Logout(_store, _session);
  if (_session.wantedToLeave()) co_return Done{};
  thunks::ShowToast(
      _store, {.toastType = ToastType::NetworkingError, .toastMessage = "Feature.Toast.NetworkingError.Unauthorized"});
  co_return Done{};
}

}  // namespace app
