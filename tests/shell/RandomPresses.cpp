#include <gtest/gtest.h>

#include <random>

#include "engine/Object.h"
#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "shell/Shell.h"
#include "site/Site.h"
#include "site/console/StandInConsole.h"

namespace {

// Somebody presses what they like for an evening, while the site refuses, breaks down and is slow, gamepads get lost,
// games begin, and people sign out.
class RandomPresses : public testing::TestWithParam<unsigned> {
 protected:
  enum class Trouble { None, Refuses, IsDown, IsSlow, SaysNothing };

  std::optional<engine::WebAnswer> answer(const engine::WebRequest& request) {
    if (trouble == Trouble::Refuses) return engine::WebAnswer{httpReply(500, "{}")};
    if (trouble == Trouble::IsDown) return engine::WebAnswer{httpReply(HttpProblem::ConnectFail)};
    if (trouble == Trouble::SaysNothing) return engine::WebAnswer{httpReply(200, "{}")};
    std::optional<engine::WebAnswer> answer = site.answer(request);
    if (answer && trouble == Trouble::IsSlow) answer->delay = engine::random() * 8;
    return answer;
  }
  bool isOneIn(unsigned count) { return random() % count == 0; }
  void happen() {
    if (isOneIn(40)) trouble = static_cast<Trouble>(random() % 5);
    if (isOneIn(200)) console.fire("signedOut", {Json(isOneIn(2) ? 6 : 1)});
    if (isOneIn(100)) console.fire(isOneIn(2) ? "gamepadRemoved" : "gamepadAdded", {});
    if (isOneIn(100)) console.fire("gameJoined", {Json(isOneIn(3) ? 12 : 0), Json("2003")});
  }
  bool isSomethingSelected() {
    const engine::Selection& selection = rig.engine().selection();
    const ObjectRef box = selection.get();  // some screens have nothing to select
    return box ? box->isLive() && box->get(Selectable) : !selection.nearestIn(rig.engine().root(), {});
  }

  std::mt19937 random{GetParam()};
  site::Site site;
  Trouble trouble = Trouble::None;
  Rig rig{{.viewport = {1920, 1080}, .site = [this](const engine::WebRequest& request) { return answer(request); }}};
  site::StandInConsole console{site, rig.host().console};
};

TEST_P(RandomPresses, LeaveSomethingSelected) {
  const auto program = shell::start(rig.engine());
  rig.advance(0.2);
  rig.pad(KeyCode::ButtonA);
  rig.advance(1);
  const std::array KEYS = {KeyCode::ButtonA,  KeyCode::ButtonB,  KeyCode::ButtonX, KeyCode::ButtonY,
                           KeyCode::ButtonL1, KeyCode::ButtonR1, KeyCode::DPadUp,  KeyCode::DPadDown,
                           KeyCode::DPadLeft, KeyCode::DPadRight};
  std::string way;
  int failures = 0;
  for (int i = 0; i < 3000 && failures < 5; ++i) {
    happen();
    const KeyCode key = KEYS[random() % KEYS.size()];
    way += std::string(toText(key)) + " ";
    rig.pad(key);
    for (unsigned steps = random() % 4; steps > 0; --steps) rig.step();
    if (!isOneIn(3)) continue;
    for (int step = 0; step < 300 && (step < 4 || !isSomethingSelected()); ++step) rig.step();  // some things must load
    if (!isSomethingSelected()) {
      ++failures;
      ADD_FAILURE() << i << ": " << way.substr(way.size() > 200 ? way.size() - 200 : 0);
    }
  }
}

INSTANTIATE_TEST_SUITE_P(Any, RandomPresses, testing::Range(1U, 3U));

}  // namespace
