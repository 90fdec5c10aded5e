#include "host/console/ConsoleWindows.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "packages/gamepad/Section.h"
#include "site/console/StandInConsole.h"

namespace host {

using namespace vuxel;

namespace {

constexpr int OVER_THE_PROGRAM = 900'000;
constexpr Color BAND = rgb(16, 60, 16), BUTTON = rgb(43, 96, 43), WHITE = rgb(255, 255, 255);

struct Window {
  Window(site::StandInConsole::Window what, Resolver<Json> whom) : content(std::move(what)), end(std::move(whom)) {}
  const site::StandInConsole::Window content;
  const Resolver<Json> end;
};

struct WindowsProps {
  site::StandInConsole* console = nullptr;
  bool operator==(const WindowsProps&) const = default;
};

struct WindowsState {
  Shared<Window> window;
  bool operator==(const WindowsState&) const = default;
};

class Windows : public Component<WindowsProps, WindowsState> {
  void init() override {
    props.console->show = [this](site::StandInConsole::Window content) {
      answer(Json());  // a new window closes the one before
      ++_windows;
      return Promise<Json>::create([&](Resolver<Json> end) {
        setState(&WindowsState::window, share(Window(std::move(content), std::move(end))));
      });
    };
    if (const auto& user = engine::current().host().console.user)
      listen(user->signedOut, [this](int) { answer(Json()); });  // nobody is there any more to answer
  }
  void willUnmount() override { props.console->show = nullptr; }
  void didUpdate(const Props&, const WindowsState& before) override {
    if (state.window != before.window && _box) engine::current().input().focus(*_box);
  }

  void answer(const Json& with) {
    const Shared<Window> window = state.window;
    setState(&WindowsState::window, nullptr);
    if (window) window->end.resolve(with);
  }
  void typed() { answer(_box ? Json(_box->get(Text)) : Json()); }

  Element render() override {
    if (!state.window) return nothing;
    const site::StandInConsole::Window& content = state.window->content;
    Children lines;
    const auto add = [&lines](const std::string& text, double size) {
      if (text.empty()) return;
      lines.push_back({text, TextLabel({Text = text, TextSize = size, TextColor = WHITE, TextXAlignment = Align::Start,
                                        TextWrap = true, Size = {WHOLE, 0}, FitContent = Axis::Y})});
    };
    add(content.typing ? content.typing->title : content.title, 60);
    add(content.typing ? content.typing->description : content.text, 36);
    if (content.typing) {
      lines.push_back(
          {"Box" + std::to_string(_windows),  // nobody goes on with what was typed in another
           TextBox({Ref = _box, Text = content.typing->text, ClearTextOnFocus = false, TextSize = 42,
                    TextXAlignment = Align::Start, Padding = {20, 0}, Size = {WHOLE, 80}, BackgroundColor = WHITE,
                    TextInputType = content.typing->isPassword ? TextInput::Password : TextInput::Default,
                    LostFocus = [this](Object&, bool isEntered, const Input*) {
                      if (isEntered) typed();
                    }})});
    }
    for (std::size_t i = 0; i < content.buttons.size(); ++i) {
      lines.push_back({"Button" + std::to_string(i),
                       TextButton({Text = content.buttons[i], TextSize = 36, TextColor = WHITE, Size = {480, 72},
                                   BackgroundColor = BUTTON, Activated = [this, i] { answer(static_cast<int>(i)); }})});
    }
    const Element band = Column({Gap = 24, Padding = {100, 60}, At = {0, HALF}, BackgroundColor = BAND}, lines);
    return make<gamepad::Section>(
        {.keys = {{KeyCode::ButtonA,
                   [this] {
                     if (_box) typed();
                   }},
                  {KeyCode::ButtonB, [this] { answer(Json()); }}},
         .isModal = true,
         .attributes = {BackgroundColor = Color(rgb(0, 0, 0), 0.3), Active = true},
         .children = {{"Picture", ImageLabel({Image = content.picture, Size = WHOLE, ScaleType = PictureFit::Crop})},
                      {"Band", band}}});
  }

  int _windows = 0;
  const ObjectRef _box = ObjectRef::slot();
};

}  // namespace

ConsoleWindows::ConsoleWindows(Engine& engine, site::StandInConsole& console)
    : _tree(ScreenLayer({DisplayOrder = OVER_THE_PROGRAM, AboveBlur = true},
                        {{"Windows", make<Windows>({.console = &console})}}),
            engine.root().ref(), "Console") {}

}  // namespace host
