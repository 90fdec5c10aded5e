#pragma once

#include <string>
#include <string_view>

#include "common/navigation/AppPage.h"

// How a page behaves in the app's frame.
struct PageProperties {
  std::string nameLocalizationKey = {};          // of its title; may be empty
  bool tabBarHidden = false;                     // while it is the current page
  bool overridesAppRouterTabBarControl = false;  // it shows and hides the tab bar itself
  bool nativeWrapper = false;                    // stands for a screen that the host draws over the app
  bool renderUnderlyingPage = false;             // transparent: the page under it stays visible
  bool blurUnderlyingPage = false;
};

const PageProperties& AppPageProperties(AppPage page);  // settings are read once a run

std::string_view AppPresenceLocationId(AppPage page);  // what the presence service is told; "" for none
