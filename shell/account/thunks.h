#pragma once

#include "common/SharedNames.h"
#include "common/http/Fetch.h"

SHARED_NAMES(shell)

namespace shell::thunks {

extern const Fetch<Done(Session&)> FetchBalances;  // what does not come is no longer known

}  // namespace shell::thunks
