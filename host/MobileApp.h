#pragma once

#include <memory>

#include "base/Signal.h"

class Engine;
namespace site {
struct World;
}

namespace host {

// The mobile app, and around it a stand-in for the device's application: the screens that this draws over the app (web
// pages, profiles, the store, a running game) show what they were asked for, and a way to close them.
std::shared_ptr<void> startMobileApp(Engine& engine);
std::shared_ptr<void> startChat(Engine& engine);

// The stand-in site hears which games somebody starts, as a real one does from the games.
Connection followGames(Engine& engine, site::World& world);

}  // namespace host
