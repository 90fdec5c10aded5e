#pragma once

#include <string>

// Switches that follow from settings, device, user and experiments together.
namespace FlagSettings {

bool IsUniGamesPagePreloadingEnabled();
bool IsUniGameDetailsPageEnabled();
bool IsUniCatalogPageEnabled();
bool IsUniAppStopWatchReporterEnabled();
bool IsUniGameDetailsPolish367Enabled();
bool UniAppStartupEnabled();  // the app starts before sign-in and drives it
bool UniAppLoginUIEnabled();
bool TelviLoginEnabled();
bool MoveMyFeedToMore();
double UniAppPresencePollingIntervalInSeconds();  // no polling unless above 0
int GetUniAppRenderTransparentPageMaxCount();     // at least 1
std::string GetGamesTabName();                    // a text's key
bool UseNewNavBar();
bool UseNewRefreshScrollingFrame();
bool UseHomePageWithAvatarViewportFrame();
bool IsTokkaHexIconEnabled();
bool IsUniCatalogRedirectOwnedBundleToCorrectCategoryEnabled();
bool IsUniCatalogPremiumUpsellModalEnabled();
bool IsCatalogResellerUseNewGridViewEnabled();
bool IsFFlagUniCatalogInfoRowEclispeEnabled();
bool IsFFlagUniAppFixToastNotchOverlapEnabled();
bool IsUniCatalogFixLongPriceTextEnabled();

}  // namespace FlagSettings
