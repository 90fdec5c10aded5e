#include "app/frame/slices.h"

#include "app/frame/actions.h"
#include "common/account/slices.h"
#include "common/games/slices.h"
#include "common/navigation/slices.h"
#include "common/overlay/slices.h"
#include "common/screen/slices.h"
#include "common/search/slices.h"
#include "common/thumbnails/slices.h"
#include "common/toasts/slices.h"
#include "common/users/slices.h"
#include "packages/kelta/handlers.h"

namespace app {

const kelta::Slice<PageDataStatuses> slices::Startup{
    "Startup",
    {},
    kelta::put(&PageDataStatuses::HomePageDataStatus, &actions::SetHomePageDataStatus::status),
    kelta::put(&PageDataStatuses::GamesPageDataStatus, &actions::SetGamesPageDataStatus::status)};

std::vector<const kelta::AnySlice*> mountedSlices() {
  using namespace slices;
  return {// the screen
          &DeviceOrientation, &FormFactor, &GlobalContextMenuInset, &GlobalGuiInset, &Platform, &ScreenGuiBlur,
          &ScreenSize, &TabBarVisible, &TopBar,
          // where the app is, and what lies over it
          &CentralOverlay, &CurrentToastMessage, &Navigation, &Startup,
          // the account
          &AuthenticationStatus, &CountryCodeList, &DevSubs, &IsLocalUserUnder13, &LocalUserId, &LoginResult,
          &NotificationBadgeCounts, &SignUpInfo, &SiteMessage, &UserTokka,
          // people
          &FetchingStatus, &FriendCount, &Friends, &InGameUsersByGame, &Users,
          // games
          &FeaturedGames, &GameBadges, &GameDetails, &GameDetailsPageDataStatus, &GameDetailsPeekView, &GameFavorites,
          &GameFollowings, &GameIcons, &GameMedia, &GamePasses, &GameSocialLinks, &GameSortGroups, &GameSorts,
          &GameSortsContents, &GameSortsStatus, &GameThumbnails, &GameVotes, &Games, &GamesProductInfo,
          &NextTokenRefreshTime, &PlayabilityStatus, &RecommendedGameEntries, &SponsoredEvents, &UniversePlaceInfos,
          &UserGameVotes,
          // searches
          &SearchesInGames, &SearchesInGamesStatus, &SearchesParameters, &SearchesTypes};
}

}  // namespace app
