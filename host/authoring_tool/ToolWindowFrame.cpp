#include "host/authoring_tool/ToolWindowFrame.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Input.h"
#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"
#include "packages/vuxel/Component.h"

namespace host {

namespace {

using namespace localization_tools;

constexpr double TITLE_HEIGHT = 26;

Attributes placeOf(const engine::ToolWindow& window) {
  if (!window.isModal) return {Size = Length2(0, DOCK_WIDTH, 1, 0)};
  return {Size = pixels(window.size.x, window.size.y + TITLE_HEIGHT), Position = Length2(0.5, 0, 0.5, 0),
          AnchorPoint = Vector2{0.5, 0.5}};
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

class Content final : public vuxel::Component<FrameProps, FrameState> {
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
    const Element close =
        vuxel::TextButton({Text = "×", TextSize = 20, TextColor = theme().BrightText,
                           Size = pixels(TITLE_HEIGHT, TITLE_HEIGHT), Position = Length2(1, -TITLE_HEIGHT, 0, 0),
                           bare(), Activated = [number = props.number] { closeWindow(number); }});
    const Element title = vuxel::Frame(
        {Size = Length2(1, 0, 0, TITLE_HEIGHT), BackgroundColor = theme().RibbonTab, BorderColor = theme().Border},
        {{"Text", Label(state.title, {Size = Length2(1, -40, 1, 0), Position = pixels(8, 0)})}, {"Close", close}});
    const Element body =
        vuxel::Frame({Ref = _body, Size = Length2(1, 0, 1, -TITLE_HEIGHT), BackgroundColor = theme().MainBackground,
                      BorderColor = theme().Border, ClipsDescendants = true});
    return Column(0, {props.place, Visible = state.isShown}, {{"Title", title}, {"Body", body}});
  }

  const ObjectRef _body = ObjectRef::slot();
  ObjectRef _content;
};

}  // namespace

vuxel::Element ToolWindowFrame(engine::ToolWindow& window) {
  return vuxel::make<Content>({window.number, placeOf(window)});
}

}  // namespace host
