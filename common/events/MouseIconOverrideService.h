#pragma once

#include <string>

#include "engine/input/Input.h"

// Who wants the mouse pointer forced on or off takes a turn here under a name. The newest wins, and when it ends the
// one before it counts again.
namespace MouseIconOverrideService {

void push(const std::string& name, PointerOverride behavior);  // throws for a name that has a turn
void pop(const std::string& name);                             // throws for one that has none

}  // namespace MouseIconOverrideService
