#pragma once

#include "common/SharedNames.h"
#include "common/http/Fetch.h"

SHARED_NAMES(app)

namespace app::thunks {

extern const Fetch<Done()> SponsoredEvents;
extern const Fetch<Done(Session&)> DevSubs;  // of all games, active or not

// Whether a subscription goes on after the time that is paid for. The store says so at once, and takes it back with a
// toast when the site does not agree.
void PatchDevSub(Session& session, const std::string& id, bool isAutoRenewing);

}  // namespace app::thunks
