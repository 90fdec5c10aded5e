#pragma once

#include <memory>

class Engine;

namespace host {

// The mobile app, and around it a stand-in for the device's application: the screens that this draws over the app (web
// pages, profiles, the store, a running game) show what they were asked for, and a way to close them.
std::shared_ptr<void> startMobileApp(Engine& engine);

}  // namespace host
