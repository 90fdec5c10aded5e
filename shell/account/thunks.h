#pragma once

#include "common/SharedNames.h"
#include "common/http/Fetch.h"

SHARED_NAMES(shell)

namespace shell::thunks {

extern const Fetch<Done(Session&)> FetchBalances;  // what does not come stays as it was known

}  // namespace shell::thunks
