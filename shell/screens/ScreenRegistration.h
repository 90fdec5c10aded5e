#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "common/analytics/Analytics.h"
#include "packages/kelta/State.h"
#include "packages/vuxel/Element.h"
#include "shell/screens/Route.h"

namespace shell {

// One lies above all of the lower levels, whatever was opened last. What is above screens darkens them.
enum class Level : std::uint8_t { Screen, Panel, Message, Controller };

// The shell's screens register themselves, each in its own source:
//
//   const ScreenRegistration GAME{Screen::GameDetail,
//                                 {.make = [](const Route& route, bool isOnTop) {
//                                    return make<GameDetail>({.placeId = route.placeId, .isOnTop = isOnTop});
//                                  },
//                                  .name = nameOfPlace, .report = reportPlace}};
//
// `isOnTop`: nothing lies above it. A covered screen stays mounted.
struct ScreenKind {
  vuxel::Element (*make)(const Route& route, bool isOnTop) = nullptr;  // null: it is as if it were not open
  std::string (*name)(const kelta::State& store,
                      const Route& route) = nullptr;  // on the way back to it; while rendering
  analytics::Fields (*report)(const kelta::State& store, const Route& route) = nullptr;  // null: nobody hears of it
  const char* newName = nullptr;                 // in that report, when the screen comes first: it shows nothing yet
  Level (*level)(const Route& route) = nullptr;  // null: a screen's
  bool hidesBelow = true;                        // only the next one
};

class ScreenRegistration {
 public:
  ScreenRegistration(Screen screen, const ScreenKind& kind);
};

const ScreenKind& kindOf(Screen screen);  // an empty one for a screen that nobody has registered
bool isRegistered(Screen screen);         // else it cannot be opened
Level levelOf(const Route& route);

}  // namespace shell
