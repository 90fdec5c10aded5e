#include "common/http/RetryPause.h"
#include "common/session/Session.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/screens/slices.h"

namespace shell {

namespace {

// Renews the sorts as soon as the first of their tokens expires. A service that is out of order, or that says "at once"
// each time, is asked less and less.
class SortKeeper final : public Owner {
 public:
  explicit SortKeeper(Session& session) {
    listen(engine::current().host().app.resumed, [this, &session] { run(keep(session)); });  // the clock has stood
    run(keep(session));
  }
  ~SortKeeper() override = default;

 private:
  static bool areLookedAt(const kelta::State& store) {
    return store[slices::HubTab] == HubTab::Games && store[slices::Sorts].shown;
  }
  Promise<Done> keep(Session& session) {
    constexpr double SHORTEST = 5;
    constexpr double LONGEST = 60;
    const auto turn = _turns.begin();
    double pause = 0;
    while (turn.isCurrent()) {
      const Result<double> secondsLeft = co_await thunks::FetchSorts(session).outcome();
      const bool isGood = secondsLeft.isSuccess() && secondsLeft.unwrap() > 0;
      if (isGood) {
        co_await wait(secondsLeft.unwrap());
      } else {
        co_await RetryPause(pause);
      }
      while (areLookedAt(session.state())) co_await session.store.changed;
      pause = isGood ? 0 : std::clamp(pause * 2, SHORTEST, LONGEST);
    }
    co_return Done{};
  }

  Newest _turns;
};

const WhileSignedIn SORTS{
    Program::Shell, [](Session& session) -> std::shared_ptr<void> { return std::make_shared<SortKeeper>(session); }};

}  // namespace

}  // namespace shell
