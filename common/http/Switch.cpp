#include "common/http/Switch.h"

#include "common/http/Networking.h"
#include "common/http/askAnew.h"
#include "common/session/Session.h"
#include "engine/Local.h"

namespace {

struct Wishes {
  std::map<std::string, std::weak_ptr<bool>> underWay;  // by key
};

Promise<Done> hear(Session& /*session*/, std::function<Promise<bool>()> ask, std::shared_ptr<bool> isHeld) {
  *isHeld = co_await ask();
  co_return Done{};
}

}  // namespace

Promise<Done> turn(Session& session, Switch what, bool isOn) {
  what.show(isOn);
  std::weak_ptr<bool>& underWay = engine::local<Wishes>().underWay[what.key];
  if (const auto earlier = underWay.lock()) {
    *earlier = isOn;
    co_return Done{};
  }
  const auto wish = std::make_shared<bool>(isOn), isHeld = std::make_shared<bool>(!isOn);  // the latter by the site
  underWay = wish;
  const auto hearWhatHolds = [&session, ask = what.ask, isHeld] { return hear(session, ask, isHeld); };
  while (*wish != *isHeld) {
    const bool sent = *wish;
    std::exception_ptr refusal;
    bool isUnknown = false;
    try {
      co_await what.send(sent);
      *isHeld = sent;
    } catch (const Failure& failure) {
      refusal = std::current_exception();
      isUnknown = mayHaveBeenDone(failure);
    }
    if (isUnknown) co_await askAnew(session, RetrievalStatus::NotStarted, hearWhatHolds);
    if (*isHeld == sent || *wish != sent) continue;
    what.show(*isHeld);
    std::rethrow_exception(refusal);
  }
  what.show(*isHeld);  // a fetch may have brought what held before
  co_return Done{};
}
