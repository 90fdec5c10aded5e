#include "avatar/ten_foot/ConsoleEditor.h"
#include "avatar/wardrobe/Saver.h"
#include "avatar/wardrobe/thunks.h"
#include "common/localization/LocalizationProvider.h"
#include "shell/account/WhileSignedIn.h"
#include "shell/packages/thunks.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"

namespace shell {

using namespace vuxel;

namespace {

// Loads the user's avatar whenever the editor opens, and saves what changes there.
class AvatarKeeper final : public Owner {
 public:
  explicit AvatarKeeper(Session& session) : _session(session), _saver(session) {
    listen(session.store.changed, [this](const kelta::State& now, const kelta::State& before) {
      const bool isShown = isOpen(now, Screen::AvatarEditor);
      if (isShown != isOpen(before, Screen::AvatarEditor)) follow(isShown);
    });
    listen(_saver.finished, [this] { run(thunks::FetchOwnLook(_session)); });
  }
  ~AvatarKeeper() override = default;

 private:
  void follow(bool isShown) {
    _saver.setShown(isShown);
    if (!isShown) return;
    (void)avatar::thunks::GetAvatarData(_session);
    (void)avatar::thunks::GetAvatarRules(_session);
  }

  Session& _session;
  avatar::Saver _saver;
};

const WhileSignedIn KEEPER{
    [](Session& session) -> std::shared_ptr<void> { return std::make_shared<AvatarKeeper>(session); }};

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
