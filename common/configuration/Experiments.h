#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// Features that only a share of the users has, by roll-out or by A/B test.
bool GetFFlagUniAppInitializeABTests();
bool GetFFlagUniAppPolicyMockRefactor();
bool GetFFlagUniAppLogoutUserOnUnauthorized();
bool GetGameDetailMoreAnalytics();
bool GetGameDetailMoreShareButton();
bool GetIsClientEnrolledInBacktraceRollout();  // one draw for the whole run
bool UseMediumTileInGameSearchPage();
bool UseFeaturedGameTileInSearch();
bool UseGameDetailsPeekView();
bool UseNewThumbnailsAPI();
bool AvatarEditorNewCatalogEnabled(std::string_view userId);
bool GetEnableFriendFooterOnHomePage();  // only once there is a local user
bool GetFFlagUseDateTimeType();

namespace UniAppMorePagePremiumIcon {  // beside the membership entry of the More page
bool isNever();
bool isPremium();  // for premium members only
bool isAlways();
}  // namespace UniAppMorePagePremiumIcon

namespace UniAppGameSortView {
bool useGameSortGrid();
int getInitialNumberOfRows();
bool useGridMediumTile();
}  // namespace UniAppGameSortView

namespace GetVxrSettings {
const std::vector<std::string>& GetChallengeItems();  // ids
}
