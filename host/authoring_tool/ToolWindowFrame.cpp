#include "host/authoring_tool/ToolWindowFrame.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Input.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"
#include "packages/vuxel/Component.h"

namespace host {

using namespace vuxel;

namespace {

using namespace localization_tools;

constexpr double TITLE_HEIGHT = 26;

Attributes placeOf(const engine::ToolWindow& window) {
  if (!window.isModal) return {Size = {DOCK_WIDTH, WHOLE}};
  return {Size = {window.size.x, window.size.y + TITLE_HEIGHT}, At = HALF};
}

engine::ToolWindow* find(int number) { return engine::current().host().tool.window(number); }

void closeWindow(int number) {
  if (engine::ToolWindow* const window = find(number)) window->enabled.set(false);
}

struct FrameProps {
  int number = 0;  // of the window, which may be gone before this is
  Attributes place = {};
  bool operator==(const FrameProps&) const = default;
};

struct FrameState {
  std::string title;
  bool isShown = false;
  bool operator==(const FrameState&) const = default;
};

class Content final : public Component<FrameProps, FrameState> {
  void init() override {
    engine::ToolWindow& window = *find(props.number);
    const auto read = [this, &window] {
      setState([&](FrameState& next) { next = {window.title.get(), window.enabled.get()}; });
    };
    read();
    listen(window.title.changed, read);
    listen(window.enabled.changed, read);
    if (window.isModal) {
      listen(engine::current().input().began, [this](const Input& input, bool) {
        if (input.key == KeyCode::Escape) closeWindow(props.number);
      });
    }
    _content = window.content;
  }
  void didMount() override { _content->setParent(_body.get()); }
  void willUnmount() override {  // the plug-in's content outlives this frame
    if (_content) _content->setParent(nullptr);
  }

  Element render() override {
    const Element close = TextButton({Text = "×", TextSize = 20, TextColor = theme().BrightText, Size = TITLE_HEIGHT,
                                      Position = {WHOLE - TITLE_HEIGHT, 0},
                                      Activated = [number = props.number] { closeWindow(number); }});
    const Element title =
        Frame({Size = {WHOLE, TITLE_HEIGHT}, BackgroundColor = theme().RibbonTab, BorderColor = theme().Border},
              {{"Text", Label(state.title, {Size = {WHOLE - 40, WHOLE}, Position = {8, 0}})}, {"Close", close}});
    const Element body =
        Frame({Ref = _body, Size = {WHOLE, WHOLE - TITLE_HEIGHT}, BackgroundColor = theme().MainBackground,
               BorderColor = theme().Border, ClipsDescendants = true});
    return Column({props.place, Visible = state.isShown}, {{"Title", title}, {"Body", body}});
  }

  const ObjectRef _body = ObjectRef::slot();
  ObjectRef _content;
};

}  // namespace

Element ToolWindowFrame(engine::ToolWindow& window) { return make<Content>({window.number, placeOf(window)}); }

}  // namespace host
