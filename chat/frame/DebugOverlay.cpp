#include "chat/frame/DebugOverlay.h"

#include <cstdio>

#include "chat/frame/ActionDebug.h"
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

std::string durationOf(double start, double end) {
  char text[32];
  std::snprintf(text, sizeof text, "%.2f ms", end > 0 ? 1000 * (end - start) : 0);
  return text;
}

Attributes printing(const std::string& words) {
  return {Active = !words.empty(), Activated = [words] { engine::current().print("\n" + words + "\n"); }};
}

Element printButton(const char* name, const std::string& printed) {
  return TextButton({textLook(font().CaptionBody, theme().TextEmphasis), Text = name, Size = {90, ROW - 8},
                     BackgroundColor = theme().BackgroundUIDefault, printing(printed)});
}

Element renderAction(const ActionDebug::Record& record, std::size_t number) {
  const auto label = [](const std::string& words, double width) {
    return TextLabel({textLook(font().CaptionBody, theme().TextDefault), Text = words, Size = {width, ROW},
                      TextXAlignment = Align::Start, TextEllipsis = true});
  };
  const std::string count = std::to_string(number);
  return Row({Size = {WHOLE, ROW}, Gap = 8},
             {{"LogNumber", label(count, 30)},
              {"MutationTime", label(durationOf(record.startTime, record.mutatedTime), 60)},
              {"ElapsedTime", label(durationOf(record.startTime, record.endTime), 60)},
              {"Status", label(record.status, 60)},
              {"ActionType", label(record.type, 150)},
              {"Details", printButton("Details", "Action " + count + ":\n" + record.details)}});
}

Element panel(const Attributes& place, Children rows) {
  return ScrollingFrame({place, FitCanvas = Axis::Y, ScrollAxis = Axis::Y, Layout = Arrange::List,
                         BackgroundColor = theme().BackgroundDefault},
                        std::move(rows));
}

}  // namespace

void DebugOverlay::init() {
  engine::current().warn("CHAT DEBUG MODE IS ENABLED");
  engine::InputService& input = engine::current().input();
  listen(input.began, [this, &input](const Input& key, bool) {
    if (key.key == KeyCode::H && input.held(KeyCode::Control)) setState(&DebugOverlayState::isOpen, !state.isOpen);
  });
  const auto follow = [this] {
    if (state.isOpen) renderAgain();
  };
  listen(httpDebug().updated, follow);
  listen(actionDebug().updated, follow);
}

Element DebugOverlay::render() {
  if (!state.isOpen) return nothing;
  Children calls;
  for (const HttpDebug::Record& record : httpDebug().log())
    calls.push_back({"log-" + std::to_string(calls.size() + 1), renderCall(record)});
  Children actions;
  for (const ActionDebug::Record& record : actionDebug().log()) {
    const std::size_t number = actions.size() + 1;
    actions.push_back({"log-" + std::to_string(number), renderAction(record, number)});
  }
  const double beside = actions.empty() ? 0 : 520;
  return ScreenLayer(
      {DisplayOrder = ABOVE_EVERYTHING},
      {{"ActionDebug", actions.empty() ? nothing : panel({Size = {beside, WHOLE}}, std::move(actions))},
       {"HttpDebug", panel({Position = {beside, 0}, Size = {WHOLE - beside, WHOLE}}, std::move(calls))}});
}

Element DebugOverlay::renderCall(const HttpDebug::Record& record) const {
  const Color color = record.endTime == 0 ? theme().TextDefault : record.hasFailed ? theme().Alert : theme().Success;
  const auto label = [&](const std::string& words, const Length& width) {
    return TextLabel({textLook(font().CaptionBody, color), Text = words, Size = {width, ROW},
                      TextXAlignment = Align::Start, TextEllipsis = true});
  };
  const Element address =
      TextButton({textLook(font().CaptionBody, color), Text = record.url, Size = {WHOLE - BESIDE_THE_ADDRESS, ROW},
                  TextXAlignment = Align::Start, TextEllipsis = true, printing(record.url)});
  return Row({Size = {WHOLE, ROW}, Gap = 8}, {{"Status", label(record.method + " " + record.status, STATUS)},
                                              {"Duration", label(durationOf(record.startTime, record.endTime), 80)},
                                              {"URL", address},
                                              {"Request", printButton("Request", record.requestBody)},
                                              {"Response", printButton("Response", record.response)}});
}

}  // namespace chat
