#pragma once

#include <functional>
#include <memory>

class Engine;

namespace host {

// Calls `ended` once the site no longer knows who is signed in here. It also refuses what somebody may not see: so at a
// refusal it is asked who they are.
std::shared_ptr<void> watchSession(Engine& engine, std::function<void()> ended);

}  // namespace host
