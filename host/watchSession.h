#pragma once

#include <functional>
#include <memory>

class Engine;

namespace host {

// Calls `ended` once the site does not know any more who is signed in here. A refusal may have other reasons, so the
// site is then asked who they are.
std::shared_ptr<void> watchSession(Engine& engine, std::function<void()> ended);

}  // namespace host
