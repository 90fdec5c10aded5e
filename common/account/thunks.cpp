#include "common/account/thunks.h"

#include "common/account/slices.h"
#include "common/configuration/FlagSettings.h"
#include "common/screen/slices.h"
#include "packages/kelta/Store.h"

void thunks::ClearUserSpecificData(kelta::Store& store) {
  if (!FlagSettings::UniAppStartupEnabled()) return;
  store.reset({&slices::ScreenSize, &slices::DeviceOrientation, &slices::FormFactor, &slices::GlobalGuiInset,
               &slices::TopBar, &slices::AuthenticationStatus});
}
