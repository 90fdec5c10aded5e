#include "host/authoring_tool/Output.h"

#include "base/Utf8.h"
#include "engine/Engine.h"
#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"
#include "packages/vuxel/Component.h"

namespace host {

namespace {

using namespace localization_tools;

struct OutputProps {
  double height = 0;
  bool operator==(const OutputProps&) const = default;
};

struct OutputState {
  struct Line {
    std::string text;
    bool isWarning = false;
    bool operator==(const Line&) const = default;
  };
  std::vector<Line> lines;
  int dropped = 0;  // before them
  bool operator==(const OutputState&) const = default;
};

class Content final : public vuxel::Component<OutputProps, OutputState> {
  void init() override {
    listen(engine::current().printed, [this](const std::string& text, bool isWarning) {
      setState([&](OutputState& next) {
        next.lines.push_back({shortened(text), isWarning});
        if (next.lines.size() <= MOST_LINES) return;
        next.lines.erase(next.lines.begin());
        ++next.dropped;
      });
    });
  }

  static std::string shortened(const std::string& text) {  // a service may answer with a whole page
    constexpr std::size_t LONGEST = 600;
    return text.size() <= LONGEST ? text : validUtf8(text.substr(0, LONGEST)) + "…";
  }

  Element render() override {
    constexpr double TITLE_HEIGHT = 24;
    Children rows;
    for (const OutputState::Line& line : state.lines) {
      rows.push_back({std::to_string(state.dropped + static_cast<int>(rows.size())),
                      Label(line.text, {Size = Length2(1, 0, 0, 0), FitContent = Axis::Y, TextWrap = true,
                                        TextColor = line.isWarning ? theme().WarningText : theme().BrightText})});
    }
    const Element title =
        vuxel::Frame({Size = Length2(1, 0, 0, TITLE_HEIGHT), BackgroundColor = theme().RibbonTab,
                      BorderColor = theme().Border, BorderSizePixel = 1},
                     {{"Text", Label("Output", {Size = Length2(1, -8, 1, 0), Position = pixels(8, 0)})}});
    const Element list = vuxel::ScrollingFrame(
        {Size = Length2(1, 0, 1, -TITLE_HEIGHT), BackgroundColor = theme().MainBackground, BorderSizePixel = 0,
         ScrollBarThickness = 8.0, ScrollBarColor = theme().ScrollBar, ScrollAxis = Axis::Y, FitCanvas = Axis::Y,
         Layout = Arrange::List, Gap = pixels(4), PaddingLeft = pixels(8), PaddingTop = pixels(6),
         PaddingRight = pixels(12), PaddingBottom = pixels(6),
         changed(CanvasExtent) =
             [](Object& frame) {
               frame.set(CanvasPosition = Vector2{0, frame.get(CanvasExtent).y});
             }},
        std::move(rows));
    return Column(0, {Size = Length2(1, 0, 0, props.height)}, {{"Title", title}, {"Lines", list}});
  }

  static constexpr std::size_t MOST_LINES = 200;
};

}  // namespace

vuxel::Element Output(double height) { return vuxel::make<Content>({height}); }

}  // namespace host
