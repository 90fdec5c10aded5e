#include "host/authoring_tool/ToolWindowFrame.h"

#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"
#include "packages/vuxel/Component.h"

namespace host {

namespace {

using namespace localization_tools;

constexpr double TITLE_HEIGHT = 26;

Attributes placeOf(const engine::ToolWindow& window) {
  if (!window.isModal) return {Size = UDim2(0, DOCK_WIDTH, 1, 0)};
  return {Size = pixels(window.size.x, window.size.y + TITLE_HEIGHT), Position = UDim2(0.5, 0, 0.5, 0),
          AnchorPoint = Vector2{0.5, 0.5}};
}

struct FrameProps {
  engine::ToolWindow* window = nullptr;
  bool operator==(const FrameProps&) const = default;
};

struct FrameState {
  std::string title;
  bool isShown = false;
  bool operator==(const FrameState&) const = default;
};

class Content final : public vuxel::Component<FrameProps, FrameState> {
  void init() override {
    readWindow();
    listen(props.window->title.changed, [this] { readWindow(); });
    listen(props.window->enabled.changed, [this] { readWindow(); });
  }
  void didMount() override { _content->setParent(_body.get()); }
  void willUnmount() override {  // the plug-in's content outlives this frame
    if (_content) _content->setParent(nullptr);
  }
  void readWindow() {
    const engine::ToolWindow& window = *props.window;
    _content = window.content;
    setState([&](FrameState& next) { next = {window.title.get(), window.enabled.get()}; });
  }

  Element render() override {
    const Element close =
        vuxel::TextButton({Text = "×", TextSize = 20, TextColor = theme().BrightText,
                           Size = pixels(TITLE_HEIGHT, TITLE_HEIGHT), Position = UDim2(1, -TITLE_HEIGHT, 0, 0), bare(),
                           Activated = [window = props.window] { window->enabled.set(false); }});
    const Element title = vuxel::Frame(
        {Size = UDim2(1, 0, 0, TITLE_HEIGHT), BackgroundColor = theme().RibbonTab, BorderColor = theme().Border},
        {{"Text", Label(state.title, {Size = UDim2(1, -40, 1, 0), Position = pixels(8, 0)})}, {"Close", close}});
    const Element body =
        vuxel::Frame({Ref = _body, Size = UDim2(1, 0, 1, -TITLE_HEIGHT), BackgroundColor = theme().MainBackground,
                      BorderColor = theme().Border, ClipsDescendants = true});
    return Column(0, {placeOf(*props.window), Visible = state.isShown}, {{"Title", title}, {"Body", body}});
  }

  const ObjectRef _body = ObjectRef::slot();
  ObjectRef _content;
};

}  // namespace

vuxel::Element ToolWindowFrame(engine::ToolWindow& window) { return vuxel::make<Content>({&window}); }

}  // namespace host
