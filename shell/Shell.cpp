#include "shell/Shell.h"

#include "common/program/Surroundings.h"
#include "shell/account/Session.h"
#include "shell/look/Look.h"
#include "shell/screens/ScreenStack.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

class Shell final : public Surroundings {
 public:
  Shell() {
    store.dispatch(actions::OpenScreen{{.screen = Screen::Start}});
    show(Provide(
        &_account,
        {{"Shell",
          Frame({Size = WHOLE, BackgroundColor = colors::GROUND},
                {{"Background",
                  ImageLabel({Image = "kvrasset://textures/ui/Shell/Background/Home_screen_01.png", Size = WHOLE})},
                 {"Screens", make<ScreenStack>({})}})}}));
  }

 private:
  Account _account{store, *networking};
};

}  // namespace

std::shared_ptr<void> start(Engine&) { return std::make_shared<Shell>(); }

}  // namespace shell
