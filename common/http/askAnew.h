#pragma once

#include <functional>

#include "common/http/PerformFetch.h"

class Session;

// For what must be known after a change: `ask` is a fetch, and `status` says how far it is. One that is under way may
// bring what held before, so it is asked once more; after a failure again, with growing pauses, as long as the user is
// signed in.
Promise<Done> askAnew(Session& session, RetrievalStatus status, std::function<Promise<Done>()> ask);
