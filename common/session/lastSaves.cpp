#include "common/session/lastSaves.h"

#include "common/session/Session.h"
#include "engine/Local.h"
#include "engine/waitAtMost.h"

namespace {

struct LastSaves {
  Signal<> due;
  std::vector<Promise<Result<Done>>> underWay;
};

LastSaves& saves() { return engine::local<LastSaves>(); }

}  // namespace

Signal<>& loggingOut() { return saves().due; }

void holdLogOut(const Promise<Done>& saving) {
  std::erase_if(saves().underWay, [](const auto& one) { return one.isSettled(); });
  saves().underWay.push_back(saving.outcome());
}

Promise<Done> lastSaves(Session&) {
  constexpr double LONGEST = 2;
  loggingOut().fireGuarded();
  std::map<std::size_t, Promise<Result<Done>>> underWay;
  for (const auto& one : saves().underWay) underWay.emplace(underWay.size(), one);  // a second log-out waits, too
  co_return co_await waitAtMost(LONGEST, PromiseUtilities::Batch(std::move(underWay)));
}
