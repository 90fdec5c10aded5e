#pragma once

#include "engine/Engine.h"
#include "engine/input/Editing.h"
#include "engine/input/Input.h"

namespace host {

inline engine::Editing& editing() { return engine::current().input().editing(); }

}  // namespace host
