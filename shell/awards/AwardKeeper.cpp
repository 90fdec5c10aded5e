#include "common/http/Networking.h"
#include "common/http/Url.h"
#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/waitAtMost.h"
#include "shell/account/SessionSignals.h"
#include "shell/account/slices.h"
#include "shell/awards/actions.h"
#include "shell/awards/slices.h"
#include "shell/games/slices.h"
#include "shell/look/isOnConsole.h"
#include "shell/panels/messages.h"

namespace shell {

namespace {

struct Award {
  const char *id, *name;  // for the console
};
constexpr Award SAMPLER{"3", "AwardSampler"}, STRENGTH{"11", "AwardStrengthInNumbers"};

enum class View : std::uint8_t { Shell, Game };

// Gives the console's awards for what the user does. What one of them opens is open at once, however slow the console.
class AwardKeeper final : public Owner {
 public:
  explicit AwardKeeper(Session& session) : _session(session) {
    listen(sessionSignals().worn, [this](const AssetId&) { give("AwardOneNameManyFaces"); });
    listen(sessionSignals().voted, [this](const PlaceId&) {
      constexpr int MANY_VOTES = 5;
      if (_session.state()[slices::VoteCount].value_or(0) >= MANY_VOTES) give("AwardPollster");
    });
    if (_bridge) listen(_bridge->viewChanged, [this](int view) { viewChanged(static_cast<View>(view)); });
    run(greet());
    run(countGames());
  }
  ~AwardKeeper() override = default;

 private:
  void give(const std::string& name) {
    _session.dispatch(actions::HoldAward{name});
    if (_bridge) run(_bridge->award(name));
  }
  bool holds(const Award& award) const { return _session.state()[slices::Awards].contains(award.name); }

  Promise<bool> mayHold(Award award) {  // also from an earlier session
    bool isHeld = !isOnConsole() || holds(award);
    if (!isHeld && _bridge) {
      const Result<bool> answer = co_await _bridge->hasAward(award.id).outcome();
      isHeld = holds(award) || (answer.isSuccess() && answer.unwrap());
    }
    if (isHeld) _session.dispatch(actions::HoldAward{award.name});
    co_return isHeld;
  }

  Promise<Done> greet() {
    const Result<HttpResponse> days =
        co_await _session.networking.request(Url().API_URL + "xbox/get-login-consecutive-days").outcome();
    const auto count = days.isSuccess() ? days.unwrap().responseBody["count"].integer().value_or(0) : 0;
    for (const auto& [needed, name] : {std::pair{3, "Award3DayRoll"}, {10, "Award10DayRoll"}, {20, "Award20DayRoll"}})
      if (count >= needed) give(name);
    if (_bridge && !co_await mayHold(STRENGTH)) {
      listen(_bridge->partyChanged, [this] { run(checkParty()); });
      run(checkParty());
    }
    co_return Done{};
  }

  Promise<Done> checkParty() {
    if (holds(STRENGTH)) co_return Done{};
    const auto members = co_await _bridge->partyMembers();
    if (members.size() > 1 && !holds(STRENGTH)) give(STRENGTH.name);
    co_return Done{};
  }

  Shared<PlaceSort> recent() const { return _session.state()[slices::Sorts].latestOf(SortKind::MyRecent); }
  bool isRecentKnown() const { return _session.state()[slices::Sorts].latest && (!recent() || recent()->rows > 0); }

  Promise<Done> countGames() {
    constexpr std::size_t FIRST = 1, SOME = 5, MANY = 15;
    constexpr double PATIENCE = 2;  // in seconds
    const Promise<bool> before = mayHold(SAMPLER);
    co_await waitAtMost(PATIENCE, before);  // the games don't wait for the console
    while (!isRecentKnown()) co_await _session.store.changed;
    const std::size_t played = recent() ? recent()->entries.size() : 0;
    if (played >= FIRST) give("AwardYouDidIt");
    if (played >= SOME) {
      if (before.isSettled() && !holds(SAMPLER)) (void)tell(_session.store, messages::UNLOCKED_GAMES);
      give(SAMPLER.name);
    }
    if (played >= MANY) give("AwardWorldTraveler");
    co_return Done{};
  }

  void viewChanged(View view) {
    const auto turn = _views.begin();
    if (view == View::Shell) return run(countGames());
    run(watchTime(turn));
    run(watchFriends(turn));
  }

  Promise<Done> watchTime(Newest::Turn turn) {  // in one game without a break
    constexpr double LONG = 3600;
    co_await wait(LONG);
    if (turn.isCurrent()) give("AwardDeepDiver");
    co_return Done{};
  }

  Promise<Done> watchFriends(Newest::Turn turn) {
    constexpr double BETWEEN = 30;
    constexpr int COMPANY = 3;
    const auto friends = engine::current().host().console.friends;
    for (; friends && turn.isCurrent(); co_await wait(BETWEEN)) {
      const auto all = co_await friends->friends().outcome();
      const auto players = co_await _bridge->playersHere().outcome();
      if (!all.isSuccess() || !players.isSuccess() || !turn.isCurrent()) continue;
      const auto isHere = [&](const engine::PlatformFriend& one) {
        return !one.kivorauid.empty() && std::ranges::find(players.unwrap(), one.kivorauid) != players.unwrap().end();
      };
      if (std::ranges::count_if(all.unwrap(), isHere) < COMPANY) continue;
      give("AwardFoursCompany");
      break;
    }
    co_return Done{};
  }

  Session& _session;
  const std::shared_ptr<engine::ConsoleBridge> _bridge = engine::current().host().console.bridge;
  Newest _views;
};

const WhileSignedIn AWARDS{
    Program::Shell, [](Session& session) -> std::shared_ptr<void> { return std::make_shared<AwardKeeper>(session); }};

}  // namespace

}  // namespace shell
