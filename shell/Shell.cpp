#include "shell/Shell.h"

#include "common/analytics/EventStreamUpdater.h"
#include "common/events/MouseIconOverrideService.h"
#include "common/program/Surroundings.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/account/Account.h"
#include "shell/account/ControllerWatch.h"
#include "shell/account/StatusLabels.h"
#include "shell/background/Background.h"
#include "shell/look/isOnConsole.h"
#include "shell/look/sounds.h"
#include "shell/look/textLocale.h"
#include "shell/screens/ScreenStack.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

namespace {

// What fails on a console is told at once: whoever wants another attempt makes it.
class OneAttempt final : public Networking {
 public:
  Request request(std::string url, std::string method, RequestOptions options) const override {
    options.maxRetryCount = 0;
    return Networking::request(std::move(url), std::move(method), std::move(options));
  }
};

struct TelevisionProps {
  bool isFitted = false;  // from the store: somebody judges where it cuts the picture off
  bool operator==(const TelevisionProps&) const = default;
};

// All that a television shows, as large as its user has said that it may be.
class Television : public Component<TelevisionProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.isFitted = isOpen(store, Screen::ScreenEdges); }

 private:
  void init() override {
    listen(engine::current().host().screen.overscan.changed, [this] { renderAgain(); });
  }
  Element render() override {
    const Vector2 edges = engine::current().host().screen.overscan.get();
    const double scale = !props.isFitted && edges.x > 0 && edges.y > 0 ? std::min({edges.x, edges.y, 1.0}) : 1;
    return Frame(
        {Size = WHOLE, At = HALF, Scale = scale},
        {{"Background", make<Background>({})}, {"Screens", make<ScreenStack>({})}, {"Labels", make<StatusLabels>({})}});
  }
};

class Shell final : public Surroundings {
 public:
  Shell() : Surroundings(std::make_unique<OneAttempt>()) {
    const auto speak = [this] { localization.SetLocale(textLocale(engine::current().host().locale.current.get())); };
    speak();
    listen(engine::current().host().locale.current.changed, speak);
    if (isOnConsole()) MouseIconOverrideService::push(MOUSE, PointerOverride::Hidden);
    store.dispatch(actions::OpenScreen{{.screen = Screen::Start}});
    show(Provide(&_account, {{"Television", make<Television>({})}}));
  }
  ~Shell() override {
    if (isOnConsole()) MouseIconOverrideService::pop(MOUSE);
  }

 private:
  static constexpr const char* MOUSE = "Television";
  Account _account{session};
  ControllerWatch _controllerWatch{store};
  SelectionSounds _selectionSounds;
  EventStreamUpdater _eventStream{analytics};
};

}  // namespace

std::shared_ptr<void> start(Engine&) { return std::make_shared<Shell>(); }

}  // namespace shell
