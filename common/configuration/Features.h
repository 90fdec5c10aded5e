#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "common/configuration/Flags.h"

// What programs ask for a setting. Each line of data/settings.tsv has its getter here, `flags::UniPageLoadEvent()`,
// made by the build; below stands what follows from several settings, the device, the user and experiments together.
namespace flags {

// The frame.
bool UniAppLoginUIEnabled();  // the app's own pages to log in
bool TelviLoginEnabled();
int GetUniAppRenderTransparentPageMaxCount();  // at least 1
std::string GetGamesTabName();                 // a text's key
bool UseHomePageWithAvatarViewportFrame();
bool IsUniGamesPagePreloadingEnabled();
bool IsUniAppStopWatchReporterEnabled();
bool GetFFlagUniAppInitializeABTests();
bool GetFFlagUniAppPolicyMockRefactor();
bool GetFFlagUniAppLogoutUserOnUnauthorized();
bool GetIsClientEnrolledInBacktraceRollout();  // one draw for the whole run
bool GetFFlagUseDateTimeType();

// Games.
bool IsUniGameDetailsPageEnabled();
bool IsUniGameDetailsPolish367Enabled();
bool GetGameDetailMoreAnalytics();
bool GetGameDetailMoreShareButton();
bool UseGameDetailsPeekView();
bool UseMediumTileInGameSearchPage();
bool UseFeaturedGameTileInSearch();
bool GetEnableFriendFooterOnHomePage();  // only once there is a local user
namespace UniAppGameSortView {
bool useGameSortGrid();
int getInitialNumberOfRows();
bool useGridMediumTile();
}  // namespace UniAppGameSortView

// People and avatars.
bool UseNewThumbnailsAPI();
bool isUniChatAliasesEnabled();  // people see what they call their friends
bool AvatarEditorNewCatalogEnabled(std::string_view userId);
namespace UniAppMorePagePremiumIcon {  // beside the membership entry of the More page
bool isNever();
bool isPremium();  // for premium members only
bool isAlways();
}  // namespace UniAppMorePagePremiumIcon
namespace GetVxrSettings {
const std::vector<std::string>& GetChallengeItems();  // ids
}

}  // namespace flags
