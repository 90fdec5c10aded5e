#pragma once

#include "common/SharedNames.h"
#include "common/session/Session.h"
#include "shell/pictures/PictureId.h"

SHARED_NAMES(shell)

namespace shell::thunks {

// Puts a picture into the slice `Pictures` once the site has drawn it. It asks for more than two minutes, ever more
// seldom, and fails in the end.
Promise<Done> FetchPicture(Session& session, PictureId picture);

}  // namespace shell::thunks
