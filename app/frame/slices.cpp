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
  return {
      // the screen
      &slices::DeviceOrientation, &slices::FormFactor, &slices::GlobalContextMenuInset, &slices::GlobalGuiInset,
      &slices::Platform, &slices::ScreenGuiBlur, &slices::ScreenSize, &slices::TabBarVisible, &slices::TopBar,
      // where the app is, and what lies over it
      &slices::CentralOverlay, &slices::CurrentToastMessage, &slices::Navigation, &slices::Startup,
      // the account
      &slices::AuthenticationStatus, &slices::CountryCodeList, &slices::DevSubs, &slices::IsLocalUserUnder13,
      &slices::LocalUserId, &slices::LoginResult, &slices::NotificationBadgeCounts, &slices::SignUpInfo,
      &slices::SiteMessage, &slices::UserTokka,
      // people
      &slices::FetchingStatus, &slices::FriendCount, &slices::Friends, &slices::InGameUsersByGame, &slices::Users,
      // games
      &slices::FeaturedGames, &slices::GameBadges, &slices::GameDetails, &slices::GameDetailsPageDataStatus,
      &slices::GameDetailsPeekView, &slices::GameFavorites, &slices::GameFollowings, &slices::GameIcons,
      &slices::GameMedia, &slices::GamePasses, &slices::GameSocialLinks, &slices::GameSortGroups, &slices::GameSorts,
      &slices::GameSortsContents, &slices::GameSortsStatus, &slices::GameThumbnails, &slices::GameVotes, &slices::Games,
      &slices::GamesProductInfo, &slices::NextTokenRefreshTime, &slices::PlayabilityStatus,
      &slices::RecommendedGameEntries, &slices::SponsoredEvents, &slices::UniversePlaceInfos, &slices::UserGameVotes,
      // searches
      &slices::SearchesInGames, &slices::SearchesInGamesStatus, &slices::SearchesParameters, &slices::SearchesTypes};
}

}  // namespace app
