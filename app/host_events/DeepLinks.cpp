#include "app/host_events/DeepLinks.h"

#include <algorithm>

#include "base/Text.h"
#include "common/catalog/ItemId.h"
#include "common/configuration/Features.h"
#include "common/http/SitePages.h"
#include "common/navigation/WebPageArguments.h"
#include "common/text/StringUtilities.h"
#include "packages/loggard/Logging.h"

namespace app {

namespace {

// Of two keys with one name the last counts.
class Query {
 public:
  explicit Query(std::string_view text) : _values(ParseQuery(text)) {}
  std::string text(const std::string& key) const {
    const auto found = _values.find(key);
    return found == _values.end() || found->second.empty() ? "" : found->second.back();
  }
  std::string id(const std::string& key) const {  // "" for anything but a decimal id, which addresses are made of
    const std::string value = text(key);
    return std::ranges::all_of(value, isDigit) ? value : "";
  }

 private:
  std::map<std::string, std::vector<std::string>> _values;
};

// The page on top of a tab.
RouteHistory over(AppPage tab, PageInfo page) {
  return {makeRoute({{.name = tab}}), makeRoute({{.name = tab}, std::move(page)})};
}

PageInfo linkedWebPage(std::string address, std::string titleKey) {
  PageInfo page = webPage(std::move(address), std::move(titleKey), TransitionAnimation::None);
  page.nativeWrapper = true;
  return page;
}

RouteHistory catalog() {
  if (flags::IsUniCatalogPageEnabled()) return over(AppPage::More, {.name = AppPage::Catalog});
  const bool isShop = flags::GetFFlagUniAppCatalogToShopText();
  return over(AppPage::More, linkedWebPage(StaticUrlPatterns::catalog(),
                                           isShop ? "Feature.Avatar.Action.Shop" : "CommonUI.Features.Label.Catalog"));
}

RouteHistory gameDetails(const Query& query) {
  const std::string gameId = query.id("gameId");
  return gameId.empty() ? RouteHistory() : over(AppPage::Games, {.name = AppPage::GameDetail, .detail = gameId});
}

RouteHistory profile(const Query& query) {
  const std::string userId = query.id("userId");
  if (userId.empty()) return {};
  return over(AppPage::Home, linkedWebPage(UserUrlPatterns::profile(userId), "CommonUI.Features.Label.Profile"));
}

RouteHistory itemDetails(const Query& query) {
  const std::string itemId = query.id("itemId"), itemType = query.text("itemType");
  const auto type = fromText<ItemType>(itemType);
  const bool isThing = type == ItemType::Asset || type == ItemType::Bundle;
  if (itemId.empty() || !isThing || !flags::IsUniCatalogPageEnabled()) return {};
  const Json item =
      Json::record({{"itemId", itemId}, {"itemType", itemType}, {"mountAsFullView", true}, {"mountAnimation", false}});
  return {makeRoute({{.name = AppPage::More}}), makeRoute({{.name = AppPage::More}, {.name = AppPage::Catalog}}),
          makeRoute(
              {{.name = AppPage::More},
               {.name = AppPage::Catalog},
               {.name = AppPage::ItemDetails, .detail = itemType + itemId, .extraProps = share(HostArguments(item))}})};
}

RouteHistory historyOf(std::string_view place, const Query& query) {
  const auto leadsTo = [&](std::string_view name) { return place.starts_with(name); };
  if (leadsTo("games")) return {makeRoute({{.name = AppPage::Games}})};
  if (leadsTo("home")) return {makeRoute({{.name = AppPage::Home}})};
  if (leadsTo("avatar")) return {makeRoute({{.name = AppPage::AvatarEditor}})};
  if (leadsTo("more")) return {makeRoute({{.name = AppPage::More}})};
  if (leadsTo("game_details")) return gameDetails(query);
  if (leadsTo("profile")) return profile(query);
  if (leadsTo("catalog")) return catalog();
  if (leadsTo("item_details")) return itemDetails(query);
  if (leadsTo("friends"))
    return over(AppPage::Home, linkedWebPage(StaticUrlPatterns::friends(), "CommonUI.Features.Label.Friends"));
  return {};
}

}  // namespace

RouteHistory historyOfLink(std::string_view url) {
  constexpr std::string_view SCHEME = "kivora", PLACES = "://navigation/";
  const std::size_t end = url.find('?');
  const std::string_view path = url.substr(0, end);
  const std::string_view rest = end == std::string_view::npos ? "" : url.substr(end + 1);
  const std::size_t scheme = path.find(SCHEME);
  const std::size_t places = scheme == std::string_view::npos ? scheme : path.find(PLACES, scheme);

  RouteHistory history;
  if (places != std::string_view::npos)
    history = historyOf(path.substr(places + PLACES.size()), Query(rest.substr(0, rest.find('?'))));
  if (history.empty()) Logging::warn("DeepLinkParser: URL not supported: " + std::string(path));
  return history;
}

}  // namespace app
