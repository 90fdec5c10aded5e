#include "common/navigation/AppPageProperties.h"

#include <map>

#include "common/configuration/Features.h"
#include "engine/Local.h"

namespace {

using Table = std::map<AppPage, PageProperties>;

PageProperties signInPage(const char* titleKey) { return {.nameLocalizationKey = titleKey, .tabBarHidden = true}; }

Table makeTable() {
  using enum AppPage;
  const PageProperties hostPage = {.nativeWrapper = true, .renderUnderlyingPage = true};
  PageProperties hostPageAlone = hostPage;
  hostPageAlone.tabBarHidden = true;
  const PageProperties tradingPage = {.tabBarHidden = true};
  const bool hasCatalog = flags::IsUniCatalogPageEnabled();

  Table table = {
      {None, {.nameLocalizationKey = "CommonUI.Features.Label.Nil"}},
      {Home, {.nameLocalizationKey = "CommonUI.Features.Label.Home"}},
      {Games, {.nameLocalizationKey = flags::GetGamesTabName()}},
      {AvatarEditor, {.nameLocalizationKey = "CommonUI.Features.Label.Avatar"}},
      {Chat, {.nameLocalizationKey = "CommonUI.Features.Label.Chat", .overridesAppRouterTabBarControl = true}},
      {More, {.nameLocalizationKey = "CommonUI.Features.Label.More"}},

      {Startup, signInPage("CommonUI.Features.Label.Startup")},
      {Landing, signInPage("CommonUI.Features.Label.Startup")},
      {Login, signInPage("Authentication.Login.Heading.Login")},
      {TwoStep, signInPage("Authentication.TwoStepVerification.Label.TwoStepVerification")},
      {Birthday, signInPage("Authentication.SignUp.Label.WhensYourBirthday")},
      {CharacterSelectionPage, signInPage("Authentication.SignUp.Heading.SelectStartingAvatar")},
      {UsernameSelectionPage, signInPage("Authentication.SignUp.Heading.UsernamePage")},
      {PasswordSelectionPage, signInPage("Authentication.SignUp.Heading.PasswordPage")},
      {SignUpVerificationPage, signInPage("Authentication.SignUp.Heading.VerificationPage")},
      {SinglePageSignUp, signInPage("Authentication.SignUp.Label.SignUp")},
      {LoginNative, hostPageAlone},
      {CaptchaNative, hostPageAlone},
      {TelviLoginWrapper, {.tabBarHidden = true, .nativeWrapper = true}},

      {Catalog,
       {.nameLocalizationKey =
            flags::GetFFlagUniAppCatalogToShopText() ? "Feature.Avatar.Action.Shop" : "CommonUI.Features.Label.Catalog",
        .tabBarHidden = hasCatalog}},
      {ItemDetails, {.overridesAppRouterTabBarControl = true, .renderUnderlyingPage = true}},
      {SellItemPage, tradingPage},
      {ResellersPage, tradingPage},
      {GameDetail,
       {.nameLocalizationKey = "CommonUI.Features.Heading.GameDetails",
        .tabBarHidden = true,
        .nativeWrapper = !flags::IsUniGameDetailsPageEnabled(),
        .renderUnderlyingPage = true,
        .blurUnderlyingPage = true}},
      {SearchPage, {.overridesAppRouterTabBarControl = hasCatalog}},  // keeps the tab bar as its parent page left it
      {ShareGameToChat, {.tabBarHidden = true}},
      {About, {.nameLocalizationKey = "CommonUI.Features.Label.About"}},
      {Settings, {.nameLocalizationKey = "CommonUI.Features.Label.Settings"}},
      {DevSubs, {.nameLocalizationKey = "CommonUI.Features.Label.DevSubs"}},
      {Trades, {.nameLocalizationKey = "CommonUI.Features.Label.Trades"}},
      {Events, {.nameLocalizationKey = "CommonUI.Features.Label.Events"}},

      {GenericWebPage, hostPageAlone},
      {YouTubePlayer, hostPageAlone},
      {ViewFriends, hostPageAlone},
      {ShareSheet, hostPageAlone},
      {SettingsSubPage, hostPage},
      {PatronGuild, hostPage},
      {PurchaseTokka, hostPage},
      {Notifications, hostPage},
      {MyFeed, hostPage},
      {LogoutConfirmation, hostPage},
      {AddFriends, hostPage},
      {ViewUserProfile, hostPage},
      {ViewProfile, hostPage},
  };
  table[SellItemPage].nameLocalizationKey = "Feature.Catalog.Heading.SellItem";
  table[ResellersPage].nameLocalizationKey = "Feature.Catalog.Heading.Sellers";
  if (flags::EnableUniChatDiscussions()) table[Discussions].nameLocalizationKey = "CommonUI.Features.Label.Discussions";
  return table;
}

}  // namespace

const PageProperties& AppPageProperties(AppPage page) {
  struct OfRun {
    const Table table = makeTable();
    const PageProperties usual = {};
  };
  const OfRun& run = engine::local<OfRun>();
  const auto found = run.table.find(page);
  return found == run.table.end() ? run.usual : found->second;
}

std::string_view AppPresenceLocationId(AppPage page) {
  switch (page) {
    case AppPage::ItemDetails:
    case AppPage::QxmMore:
    case AppPage::QxmAbout:
    case AppPage::SignUpVerificationPage:
    case AppPage::SinglePageSignUp:
    case AppPage::ViewFriends: return "";
    case AppPage::TelviLoginWrapper: return "TelviLogin";
    case AppPage::GamesList: return "Games_List";
    case AppPage::GameDetail: return "Games_Detail";
    case AppPage::SearchPage: return "Search";
    case AppPage::AvatarEditor: return "Avatar";
    case AppPage::LogoutConfirmation: return "Logout";
    case AppPage::UsernameSelectionPage: return "UsernameSelection";
    case AppPage::PasswordSelectionPage: return "PasswordSelection";
    default: return toText(page);
  }
}
