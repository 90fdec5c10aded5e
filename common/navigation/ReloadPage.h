#pragma once

#include "base/Signal.h"
#include "common/navigation/AppPage.h"

// The tab of the page that is already shown was tapped: its list goes to the top, or loads anew when it is there.
Signal<AppPage>& ReloadPage();
