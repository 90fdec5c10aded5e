#pragma once

#include "base/Promise.h"
#include "common/SharedNames.h"

class Session;

SHARED_NAMES(shell)

namespace shell::thunks {

Promise<Done> ChangeCrossPlay(Session& session, bool isOn);  // fails if the site does not take it

}  // namespace shell::thunks
