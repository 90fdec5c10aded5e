#include "common/http/Switch.h"

#include "common/http/Networking.h"
#include "common/http/askAnew.h"
#include "common/session/Session.h"
#include "engine/Local.h"

namespace {

struct Wish {
  bool isOn = false;                 // as it is shown
  unsigned long change = 0;          // the last one, of those of all wishes
  std::weak_ptr<const Done> sender;  // while there is one
};

struct Wishes {
  std::map<std::string, Wish> of;  // by key
  unsigned long changes = 0;
};

void show(const Switch& what, bool isOn) {
  Wishes& wishes = engine::local<Wishes>();
  Wish& wish = wishes.of[what.key];
  wish.isOn = isOn;
  wish.change = ++wishes.changes;
  what.show(isOn);
}

Promise<bool> is(bool wish, Promise<bool> told) { co_return co_await told == wish; }

}  // namespace

Promise<Done> turn(Session& session, Switch what, bool isOn) {
  show(what, isOn);
  Wish& wish = engine::local<Wishes>().of[what.key];
  if (!wish.sender.expired()) co_return Done{};
  const auto sender = std::make_shared<const Done>();
  wish.sender = sender;
  for (bool isHeld = !isOn; wish.isOn != isHeld;) {  // the latter by the site
    const bool sent = wish.isOn;
    std::exception_ptr refusal;
    bool isUnknown = false;
    try {
      co_await what.send(sent);
    } catch (const Failure& failure) {
      refusal = std::current_exception();
      isUnknown = mayHaveBeenDone(failure);
    }
    const bool isDone =
        !refusal || (isUnknown && co_await hasComeTrue(session, [ask = what.ask, sent] { return is(sent, ask()); }));
    isHeld = isDone == sent;
    if (isDone || wish.isOn != sent) continue;
    show(what, isHeld);
    std::rethrow_exception(refusal);
  }
  show(what, wish.isOn);  // a fetch may have brought what held before
  co_return Done{};
}

SwitchesBefore::SwitchesBefore() : _changes(engine::local<Wishes>().changes) {}

bool SwitchesBefore::isOn(const std::string& key, bool isToldOn) const {
  const auto& wishes = engine::local<Wishes>().of;
  const auto wish = wishes.find(key);
  const bool isNewer = wish != wishes.end() && (wish->second.change > _changes || !wish->second.sender.expired());
  return isNewer ? wish->second.isOn : isToldOn;
}
