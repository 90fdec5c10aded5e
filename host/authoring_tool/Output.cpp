#include "host/authoring_tool/Output.h"

#include "base/Utf8.h"
#include "engine/Engine.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"
#include "packages/vuxel/Component.h"

namespace host {

using namespace vuxel;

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

class OutputLines final : public Component<OutputProps, OutputState> {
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
                      Label(line.text, {Size = {WHOLE, 0}, FitContent = Axis::Y, TextWrap = true,
                                        TextColor = line.isWarning ? theme().WarningText : theme().BrightText})});
    }
    const Element title =
        Frame({Size = {WHOLE, TITLE_HEIGHT}, BackgroundColor = theme().RibbonTab, BorderColor = theme().Border},
              {{"Text", Label("Output", {Size = {WHOLE - 8, WHOLE}, Position = {8, 0}})}});
    const Element list =
        ScrollingFrame({Size = {WHOLE, WHOLE - TITLE_HEIGHT}, BackgroundColor = theme().MainBackground,
                        ScrollBarThickness = 8.0, ScrollBarColor = theme().ScrollBar, ScrollAxis = Axis::Y,
                        FitCanvas = Axis::Y, Layout = Arrange::List, Gap = 4, Padding = {8, 6, 12, 6},
                        changed(CanvasExtent) =
                            [](Object& frame) {
                              frame.set(CanvasPosition = Vector2{0, frame.get(CanvasExtent).y});
                            }},
                       std::move(rows));
    return Column({Size = {WHOLE, props.height}}, {{"Title", title}, {"Lines", list}});
  }

  static constexpr std::size_t MOST_LINES = 200;
};

}  // namespace

Element Output(double height) { return make<OutputLines>({height}); }

}  // namespace host
