#include "avatar/ten_foot/ConsoleEditor.h"
#include "avatar/wardrobe/Keeper.h"
#include "common/localization/LocalizationProvider.h"
#include "common/session/WhileSignedIn.h"
#include "shell/packages/thunks.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

namespace {

const WhileSignedIn WARDROBE{
    Program::Shell, [](Session& session) -> std::shared_ptr<void> {
      const auto isOnScreen = [](const kelta::State& now) { return isOpen(now, Screen::AvatarEditor); };
      const auto keeper = std::make_shared<avatar::Keeper>(session, isOnScreen);
      keeper->listen(keeper->saver.finished, [&session] { (void)thunks::RedrawOwnPicture(session); });
      return keeper;
    }};

struct EditorProps {
  bool isOnTop = false;
  bool operator==(const EditorProps&) const = default;
};

class AvatarEditor : public Component<EditorProps> {
  Element render() override {
    const ScreenPlace& place = context<ScreenPlace>();
    const auto close = [this] { dispatch(actions::CloseScreen{context<ScreenPlace>().number}); };
    return make<avatar::ConsoleEditor>({.isShown = place.isSeen, .isFocused = props.isOnTop, .onClose = close});
  }
};

const ScreenRegistration EDITOR{
    Screen::AvatarEditor,
    {.make = [](const Route&, bool isOnTop) { return make<AvatarEditor>({.isOnTop = isOnTop}); },
     .name = [](const kelta::State&, const Route&) { return text("Shell.AvatarWord"); }}};

}  // namespace

}  // namespace shell
