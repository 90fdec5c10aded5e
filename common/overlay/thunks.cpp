#include "common/overlay/thunks.h"

#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "packages/kelta/Store.h"

void thunks::CloseCentralOverlay(kelta::Store& store) { store.dispatch(actions::SetCentralOverlay{}); }

void thunks::CloseQuestion(kelta::Store& store, const Shared<Arguments>& question) {
  if (store.state()[slices::CentralOverlay].arguments == question) CloseCentralOverlay(store);
}
