#include "common/overlay/thunks.h"

#include "common/overlay/actions.h"
#include "packages/kelta/Store.h"

void thunks::CloseCentralOverlay(kelta::Store& store) { store.dispatch(actions::SetCentralOverlay{}); }
