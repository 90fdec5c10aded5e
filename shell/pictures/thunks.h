#pragma once

#include "common/SharedNames.h"
#include "common/http/PerformFetch.h"
#include "common/session/Session.h"
#include "shell/pictures/PictureId.h"

SHARED_NAMES(shell)

namespace shell {

namespace thunks {
// Puts a picture into the slice `Pictures` once the site has drawn it. It asks for more than two minutes, ever more
// seldom, and fails in the end.
Promise<Done> FetchPicture(Session& session, PictureId picture);
}  // namespace thunks

RetrievalStatus statusOf(const kelta::State& state, const PictureId& picture);

}  // namespace shell
