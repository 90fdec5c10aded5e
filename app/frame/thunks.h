#pragma once

#include "common/SharedNames.h"
#include "common/http/Fetch.h"

SHARED_NAMES(app)

namespace app::thunks {

// What stands over every page: the badges, with the conversations that they count, and the site's message.
void PreloadApplicationData(Session& session);

// What a tab shows, fetched when it is first seen and whenever the fetch before has failed.
extern const Fetch<Done(Session&)> FetchHomePageData, FetchGamesPageData;

// The friends and games of Home once more. As soon as one fails a toast says so; what arrives is there all the same.
Promise<Done> RefreshHomePageData(Session& session);
// The friends, behind what somebody sees who comes back to Home: only what arrives changes it.
Promise<Done> RenewPeople(Session& session);

}  // namespace app::thunks
