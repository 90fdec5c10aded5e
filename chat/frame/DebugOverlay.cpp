#include "chat/frame/DebugOverlay.h"

#include <cstdio>

#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr int ABOVE_EVERYTHING = 1000000;
constexpr double ROW = 40;
constexpr double STATUS = 120;
constexpr double BESIDE_THE_ADDRESS = STATUS + 80 + 90 + 90 + 4 * 8;

std::string durationOf(const HttpDebug::Record& record) {
  char text[32];
  std::snprintf(text, sizeof text, "%.2f ms", record.endTime > 0 ? 1000 * (record.endTime - record.startTime) : 0);
  return text;
}

Element printButton(const char* name, const std::string& printed) {
  return TextButton({textLook(font().CaptionBody, theme().TextEmphasis), Text = name, Size = {90, ROW - 8},
                     BackgroundColor = theme().BackgroundUIDefault, Active = !printed.empty(),
                     Activated = [printed] { engine::current().print(printed); }});
}

}  // namespace

void DebugOverlay::init() {
  engine::InputService& input = engine::current().input();
  listen(input.began, [this, &input](const Input& key, bool) {
    if (key.key == KeyCode::H && input.held(KeyCode::Control)) setState(&DebugOverlayState::isOpen, !state.isOpen);
  });
  listen(httpDebug().updated, [this] {
    if (state.isOpen) renderAgain();
  });
}

Element DebugOverlay::render() {
  if (!state.isOpen) return nothing;
  Children calls;
  for (const HttpDebug::Record& record : httpDebug().log())
    calls.push_back({"log-" + std::to_string(calls.size() + 1), renderCall(record)});
  return ScreenLayer(
      {DisplayOrder = ABOVE_EVERYTHING},
      {{"HttpDebug", ScrollingFrame({Size = WHOLE, FitCanvas = Axis::Y, ScrollAxis = Axis::Y, Layout = Arrange::List,
                                     BackgroundColor = theme().BackgroundDefault},
                                    std::move(calls))}});
}

Element DebugOverlay::renderCall(const HttpDebug::Record& record) const {
  const Color color = record.endTime == 0 ? theme().TextDefault : record.hasFailed ? theme().Alert : theme().Success;
  const auto label = [&](const std::string& words, const Length& width) {
    return TextLabel({textLook(font().CaptionBody, color), Text = words, Size = {width, ROW},
                      TextXAlignment = Align::Start, TextEllipsis = true});
  };
  return Row({Size = {WHOLE, ROW}, Gap = 8}, {{"Status", label(record.method + " " + record.status, STATUS)},
                                              {"Duration", label(durationOf(record), 80)},
                                              {"URL", label(record.url, WHOLE - BESIDE_THE_ADDRESS)},
                                              {"Request", printButton("Request", record.requestBody)},
                                              {"Response", printButton("Response", record.response)}});
}

}  // namespace chat
