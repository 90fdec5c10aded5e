#include "app/frame/Pages.h"
#include "app/host_pages/NativePageWrapper.h"
#include "base/Text.h"
#include "common/configuration/Features.h"
#include "common/games/slices.h"
#include "common/http/SitePages.h"
#include "common/http/Url.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"

namespace app {

using namespace vuxel;

namespace {

Element hostPage(const NavigationProps& navigation, NotificationType type, std::string data) {
  return make<NativePageWrapper>({.isVisible = navigation.isVisible,
                                  .displayOrder = navigation.displayOrder,
                                  .notificationType = type,
                                  .notificationData = std::move(data)});
}

WebPageArguments argumentsOf(const PageInfo& page) {
  const Shared<WebPageArguments> given = as<WebPageArguments>(page.extraProps);
  return given ? *given : WebPageArguments();
}

std::string titleOf(const WebPageArguments& arguments) {
  return arguments.title.empty() && !arguments.titleKey.empty() ? text(arguments.titleKey) : arguments.title;
}

// What every screen of the host is told: how it comes. Members without a value are left out.
std::string payload(const WebPageArguments& arguments, Json::Record members = {}) {
  const bool isAnimated = arguments.transitionAnimation != TransitionAnimation::None;
  std::erase_if(members, [](const Json::Member& member) { return member.second.text() == ""; });
  members.emplace_back("animated", isAnimated);
  if (isAnimated && arguments.transitionAnimation)
    members.emplace_back("transitionAnimation", toText(*arguments.transitionAnimation));
  return Json::record(std::move(members)).dump();
}

std::string payloadOfAddress(const PageInfo& page) {
  const WebPageArguments arguments = argumentsOf(page);
  Json::Record members = {{"url", page.detail}, {"title", titleOf(arguments)}};
  if (!arguments.searchType.empty())
    members.emplace_back("searchParams", Json::record({{"searchType", arguments.searchType}}));
  return payload(arguments, std::move(members));
}

template <NotificationType TYPE>
Element plainScreen(const PageInfo& page, const NavigationProps& navigation) {
  return hostPage(navigation, TYPE, payload(argumentsOf(page)));
}

template <NotificationType TYPE>
Element screenWithAddress(const PageInfo& page, const NavigationProps& navigation) {
  return hostPage(navigation, TYPE, payloadOfAddress(page));
}

Element profile(const PageInfo& page, const NavigationProps& navigation) {
  const bool isSecure = flags::UniAppHttpsWebViews();
  return hostPage(navigation, NotificationType::VIEW_PROFILE,
                  isSecure ? UserUrlPatterns::profile(page.detail) : Url().getUserProfileUrl(page.detail));
}

Element friendsPage(const PageInfo& page, const NavigationProps& navigation) {
  PageInfo friends = page;
  friends.detail = StaticUrlPatterns::friends();
  friends.extraProps =
      WebPageArguments::titled("CommonUI.Features.Label.Friends", argumentsOf(page).transitionAnimation);
  return hostPage(navigation, NotificationType::OPEN_CUSTOM_WEBVIEW, payloadOfAddress(friends));
}

struct GameDetailWrapperProps {
  UniverseId universeId = {};
  NavigationProps navigation = {};
  PlaceId placeId = {};  // from the store; the host knows games by their places
  bool operator==(const GameDetailWrapperProps&) const = default;
};

class GameDetailWrapper : public Component<GameDetailWrapperProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    const auto listed = store[slices::Games].get(props.universeId);
    const auto known = store[slices::GameDetails].get(props.universeId);
    props.placeId = listed ? listed->placeId : known ? known->rootPlaceId : PlaceId(std::string(props.universeId));
  }

 private:
  Element render() override { return hostPage(props.navigation, NotificationType::VIEW_GAME_DETAILS, props.placeId); }
};

using enum NotificationType;
const PageEntry PAGES[] = {
    {AppPage::GameDetail,
     [](const PageInfo& page, const NavigationProps& navigation) {
       return flags::IsUniGameDetailsPageEnabled()
                  ? nothing
                  : make<GameDetailWrapper>({.universeId = UniverseId(page.detail), .navigation = navigation});
     }},
    {AppPage::PatronGuild, plainScreen<OPEN_PATRON_GUILD>},
    {AppPage::PurchaseTokka, plainScreen<PURCHASE_TOKKA>},
    {AppPage::Notifications, plainScreen<VIEW_NOTIFICATIONS>},
    {AppPage::MyFeed, plainScreen<VIEW_MY_FEED>},
    {AppPage::LogoutConfirmation, plainScreen<ACTION_LOG_OUT>},
    {AppPage::AddFriends, plainScreen<UNIVERSAL_FRIENDS>},
    {AppPage::LoginNative, plainScreen<ACTION_LOG_IN>},
    {AppPage::GenericWebPage, screenWithAddress<OPEN_CUSTOM_WEBVIEW>},
    {AppPage::SettingsSubPage, screenWithAddress<OPEN_SETTINGS_WEBVIEW>},
    {AppPage::YouTubePlayer, screenWithAddress<OPEN_YOUTUBE_VIDEO>},
    {AppPage::ViewUserProfile, profile},
    {AppPage::ViewProfile,
     [](const PageInfo& page, const NavigationProps& navigation) {
       return hostPage(navigation, VIEW_PROFILE, page.detail);
     }},
    {AppPage::ViewFriends, friendsPage},
    {AppPage::ShareSheet,
     [](const PageInfo& page, const NavigationProps& navigation) {
       const auto shared = as<HostArguments>(page.extraProps);
       return hostPage(navigation, NATIVE_SHARE, shared ? shared->record.dump() : "{}");
     }},
};

}  // namespace

}  // namespace app
