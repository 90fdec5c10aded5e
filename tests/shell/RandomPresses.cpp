#include <gtest/gtest.h>

#include <random>

#include "engine/Object.h"
#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "shell/Shell.h"
#include "site/Site.h"
#include "site/console/StandInConsole.h"

namespace {

TEST(RandomPresses, LeaveSomethingSelected) {
  site::Site site;
  Rig rig({.viewport = {1920, 1080}, .site = site.responder()});
  site::StandInConsole console(site, rig.host().console);
  const auto program = shell::start(rig.engine());
  rig.advance(0.2);
  rig.pad(KeyCode::ButtonA);
  rig.advance(1);
  std::mt19937 random(7);
  const std::array KEYS = {KeyCode::ButtonA,  KeyCode::ButtonB,  KeyCode::ButtonX, KeyCode::ButtonY,
                           KeyCode::ButtonL1, KeyCode::ButtonR1, KeyCode::DPadUp,  KeyCode::DPadDown,
                           KeyCode::DPadLeft, KeyCode::DPadRight};
  std::string way;
  int failures = 0;
  for (int i = 0; i < 5000 && failures < 5; ++i) {
    const KeyCode key = KEYS[random() % KEYS.size()];
    way += std::string(toText(key)) + " ";
    rig.pad(key);
    for (unsigned steps = random() % 4; steps > 0; --steps) rig.step();
    if (random() % 3 != 0) continue;
    const auto isSelected = [&] {
      const engine::Selection& selection = rig.engine().selection();
      const ObjectRef box = selection.get();  // some screens have nothing to select
      return box ? box->isLive() && box->get(Selectable) : !selection.nearestIn(rig.engine().root(), {});
    };
    for (int step = 0; step < 300 && (step < 4 || !isSelected()); ++step) rig.step();  // some things have to load
    if (!isSelected()) {
      ++failures;
      ADD_FAILURE() << i << ": " << way.substr(way.size() > 200 ? way.size() - 200 : 0);
    }
  }
}

}  // namespace
