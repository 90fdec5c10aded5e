#include "app/more/MorePageSettings.h"

#include "common/configuration/Features.h"
#include "common/http/SitePages.h"
#include "common/http/Url.h"
#include "common/navigation/WebPageArguments.h"

namespace app {

namespace {

using enum MoreItemType;

std::string patronGuildIcon(bool isPremium) {
  const bool isNew =
      flags::UniAppMorePagePremiumIcon::isAlways() || (flags::UniAppMorePagePremiumIcon::isPremium() && isPremium);
  return isNew ? "UniApp/icons/more_premium" : "UniApp/icons/more_patronguild";
}

MoreItem itemOf(MoreItemType itemType, bool isPremium = false) {
  const auto label = [](const char* name) { return std::string("CommonUI.Features.Label.") + name; };
  const auto tab = [](const char* name) { return std::string("Feature.AccountSettings.Heading.Tab.") + name; };
  const auto item = [itemType](std::string textKey, std::string icon = {}) {
    return MoreItem{.itemType = itemType, .textKey = std::move(textKey), .icon = std::move(icon)};
  };
  switch (itemType) {
    case Catalog:
      return item(flags::GetFFlagUniAppCatalogToShopText() ? "Feature.Avatar.Action.Shop" : label("Catalog"),
                  flags::IsUniCatalogPageEnabled() ? "UniApp/icons/Catalog" : "UniApp/icons/more_catalog");
    case PatronGuild: return item(label("PatronGuild"), patronGuildIcon(isPremium));
    case DevSubs: return item(label("DevSubs"), "UniApp/icons/ic-more-dev-subs");
    case Trades: return item(label("Trades"), "UniApp/icons/menu/menu_trade");
    case Profile: return item(label("Profile"), "UniApp/icons/more_profile");
    case Friends: return item(label("Friends"), "UniApp/icons/more_friends");
    case Groups: return item(label("Groups"), "UniApp/icons/more_groups");
    case Inventory: return item(label("Inventory"), "UniApp/icons/more_inventory");
    case Messages: return item(label("Messages"), "UniApp/icons/more_messages");
    case MyFeed: return item(label("MyFeed"), "UniApp/icons/more_myfeed");
    case CreateGames: return item(label("CreateGames"), "UniApp/icons/more_creategames");
    case Events: return item(label("Events"), "UniApp/icons/more_events");
    case Blog: return item(label("Blog"), "UniApp/icons/more_blog");
    case Settings: return item(label("Settings"), "UniApp/icons/more_settings");
    case About: return item(label("About"), "UniApp/icons/more_about");
    case Help: return item(label("Help"), "UniApp/icons/more_help");
    case LogOut: return item("Application.Logout.Action.Logout");
    case About_AboutUs: return item(label("AboutUs"));
    case About_Careers: return item(label("Careers"));
    case About_Parents: return item(label("Parents"));
    case About_Terms: return item(label("Terms"));
    case About_Privacy: return item(label("Privacy"));
    case Settings_AccountInfo: return item(tab("AccountInfo"));
    case Settings_Security: return item(tab("Security"));
    case Settings_Privacy: return item(tab("Privacy"));
    case Settings_Billing: return item(tab("Billing"));
    case Settings_Notifications: return item(tab("Notifications"));
  }
  return {};
}

// The pages of the site stay on the address that the app runs on until they are opened by their secure ones.
std::string address(const std::string& secure) {
  const std::string& www = Url().WWW_URL;
  if (flags::UniAppHttpsWebViews() || !secure.starts_with(www)) return secure;
  return Url().BASE_URL + secure.substr(www.size());
}

std::string addressOf(MoreItemType itemType, const UserId& localUserId) {
  const auto ofUser = [&](const UrlPattern<UserId>& pattern) {
    return localUserId.empty() ? "" : pattern(localUserId);
  };
  switch (itemType) {
    case Catalog: return StaticUrlPatterns::catalog();
    case Trades: return StaticUrlPatterns::trades();
    case Profile: return ofUser(UserUrlPatterns::profile);
    case Friends: return ofUser(UserUrlPatterns::friends);
    case Groups: return StaticUrlPatterns::groups();
    case Inventory: return ofUser(UserUrlPatterns::inventory);
    case Messages: return StaticUrlPatterns::messages();
    case MyFeed: return StaticUrlPatterns::feed();
    case CreateGames: return StaticUrlPatterns::develop();
    case Blog: return StaticUrlPatterns::blog();
    case Help: return StaticUrlPatterns::help();
    case About_AboutUs: return StaticUrlPatterns::about::us();
    case About_Careers: return StaticUrlPatterns::about::careers();
    case About_Parents: return StaticUrlPatterns::about::parents();
    case About_Terms: return StaticUrlPatterns::about::terms();
    case About_Privacy: return StaticUrlPatterns::about::privacy();
    case Settings_AccountInfo: return StaticUrlPatterns::settings::account();
    case Settings_Security: return StaticUrlPatterns::settings::security();
    case Settings_Privacy: return StaticUrlPatterns::settings::privacy();
    case Settings_Billing: return StaticUrlPatterns::settings::billing();
    case Settings_Notifications: return StaticUrlPatterns::settings::notifications();
    default: return "";
  }
}

AppPage pageNameOf(MoreItemType itemType) {
  switch (itemType) {
    case Catalog: return flags::IsUniCatalogPageEnabled() ? AppPage::Catalog : AppPage::GenericWebPage;
    case PatronGuild: return AppPage::PatronGuild;
    case DevSubs: return AppPage::DevSubs;
    case Events: return AppPage::Events;
    case Settings: return AppPage::Settings;
    case About: return AppPage::About;
    case LogOut: return AppPage::LogoutConfirmation;
    case Settings_AccountInfo:
    case Settings_Security:
    case Settings_Privacy:
    case Settings_Billing:
    case Settings_Notifications: return AppPage::SettingsSubPage;
    default: return AppPage::GenericWebPage;
  }
}

std::vector<MoreItemType> itemsOfMore(bool isPremium) {
  std::vector<MoreItemType> types = {Catalog, PatronGuild};
  if (flags::UniAppDevSubsEnabled()) types.push_back(DevSubs);
  if (isPremium && flags::GetFFlagUniAppTradesEnabled()) types.push_back(Trades);
  types.insert(types.end(), {Profile, Friends, Groups, Inventory, Messages});
  if (flags::MoveMyFeedToMore()) types.push_back(MyFeed);
  types.insert(types.end(), {CreateGames, Events, Blog, Settings, About, Help});
  return types;
}

}  // namespace

std::vector<MoreItems> GetItemsInPage(AppPage page, bool isPremium) {
  const auto items = [isPremium](const std::vector<MoreItemType>& types) {
    MoreItems made;
    for (const MoreItemType type : types) made.push_back(itemOf(type, isPremium));
    return made;
  };
  switch (page) {
    case AppPage::More: return {items(itemsOfMore(isPremium)), items({LogOut})};
    case AppPage::QxmMore: return {items({Catalog, Profile, Friends, Settings, About, Help}), items({LogOut})};
    case AppPage::About: return {items({About_AboutUs, About_Careers, About_Parents, About_Terms, About_Privacy})};
    case AppPage::QxmAbout: return {items({About_AboutUs, About_Careers})};
    case AppPage::Settings:
      return {
          items({Settings_AccountInfo, Settings_Security, Settings_Privacy, Settings_Billing, Settings_Notifications})};
    default: return {items({About_Terms}), items({LogOut})};
  }
}

PageInfo pageOfItem(MoreItemType itemType, const UserId& localUserId, FormFactor formFactor) {
  PageInfo page{.name = pageNameOf(itemType)};
  if (page.name != AppPage::GenericWebPage && page.name != AppPage::SettingsSubPage) return page;
  page.detail = address(addressOf(itemType, localUserId));
  WebPageArguments arguments;
  arguments.titleKey = itemOf(itemType).textKey;
  if (itemType == Friends) arguments.searchType = "Players";
  if (itemType == Groups && formFactor == FormFactor::WIDE) arguments.searchType = "Groups";
  page.extraProps = share(std::move(arguments));
  return page;
}

}  // namespace app
