#include "common/http/Url.h"

#include "base/Json.h"
#include "common/configuration/Features.h"
#include "engine/Engine.h"
#include "engine/Local.h"
#include "engine/web/Address.h"
#include "engine/web/Web.h"

namespace {

struct OwnUrls {
  ServiceUrls urls{engine::current().web().siteAddress()};
};

std::string encodedButCommas(std::string_view text) {
  std::string encoded;
  for (const char c : text) encoded += c == ',' ? "," : encodeUri({&c, 1});
  return encoded;
}

// Such as localhost:8080/ or kivora.localhost:8080/.
bool isOwnMachine(std::string_view domain) { return engine::isLocalHost(domain.substr(0, domain.find_first_of(":/"))); }

}  // namespace

ServiceUrls::ServiceUrls(std::string siteAddress) : BASE_URL(std::move(siteAddress)) {
  if (!BASE_URL.ends_with('/')) BASE_URL += '/';
  const std::size_t scheme = BASE_URL.find("://");
  const std::size_t label = scheme == std::string::npos ? scheme : scheme + 3;
  const std::string_view host = std::string_view(BASE_URL).substr(std::min(label, BASE_URL.size()));
  const bool isLocal = host.starts_with("localhost/") || host.starts_with("localhost:");  // has no first label
  const std::size_t dot = isLocal ? 0 : host.substr(0, host.find('/')).find('.');
  if (dot == std::string_view::npos) throw Error("The site's address needs a scheme and a domain");
  PREFIX = isLocal ? "www" : host.substr(0, dot);
  DOMAIN = isLocal ? host : host.substr(dot + 1);
  BASE_URL_SECURE =
      BASE_URL.starts_with("http://") && !isOwnMachine(DOMAIN) ? "https://" + BASE_URL.substr(7) : BASE_URL;

  API_URL = service("api");
  APIS_URL = service("apis");
  AUTH_URL = service("auth");
  ACCOUNT_SETTINGS_URL = ACCOUNT_SETTINGS = service("accountsettings");
  AVATAR_URL = service("avatar");
  CATALOG_URL = service("catalog");
  INVENTORY_URL = service("inventory");
  GAME_URL = service("games");
  GAME_ASSET_URL = service("assetgame");
  GROUPS_URL = service("groups");
  CHAT_URL = service("chat") + "v2";
  FRIEND_URL = service("friends") + "v1";
  PRESENCE_URL = service("presence") + "v1";
  METRICS_URL = service("metrics") + "v1";
  NOTIFICATION_URL = service("notifications");
  REALTIME_URL = service("realtime");
  WEB_URL = service("web");
  WWW_URL = service("www");
  ADS_URL = service("ads");
  SEARCH_URL = service("search");
  GAME_SEARCH_UI_TREATMENTS = service("gamesearchuitreatments.api");
  FOLLOWINGS_URL = service("followings");
  ECONOMY_URL = service("economy");
  THUMBNAILS_URL = service("thumbnails");
  BADGES_URL = service("badges");
  PREMIUM_FEATURES = service("premiumfeatures");
  LOCALE = service("locale");
  APIS_RCS_URL = service("apis.rcs");
  DISCUSSIONS_URL = service("discussions");
  CONTACTS_URL = service("contacts");
  BLOG_URL = flags::UniAppBlogUrl();
  CORP_URL = flags::UniAppCorpUrl();
}

std::string ServiceUrls::service(std::string_view label) const {
  const bool isPlain = BASE_URL.starts_with("http://") && isOwnMachine(DOMAIN);
  return std::string(isPlain ? "http://" : "https://").append(label).append(".").append(DOMAIN);
}

std::string ServiceUrls::getUserProfileUrl(std::string_view userId) const {
  return BASE_URL + "users/" + std::string(userId) + "/profile";
}
std::string ServiceUrls::getUserFriendsUrl(std::string_view userId) const {
  return BASE_URL + "users/" + std::string(userId) + "/friends";
}
std::string ServiceUrls::getUserInventoryUrl(std::string_view userId) const {
  return BASE_URL + "users/" + std::string(userId) + "/inventory";
}
std::string ServiceUrls::getPlaceDefaultThumbnailUrl(std::string_view placeId, int width, int height) const {
  return BASE_URL + "Thumbs/Asset.ashx?width=" + std::to_string(width) + "&height=" + std::to_string(height) +
         "&assetId=" + std::string(placeId) + "&ignorePlaceMediaItems=true";
}

const ServiceUrls& Url() { return engine::local<OwnUrls>().urls; }

std::string makeQueryString(const QueryParameters& data) {
  std::vector<std::string> pairs;
  for (const auto& [name, value] : data) {
    for (const std::string& text : value.texts()) pairs.push_back(name + "=" + encodedButCommas(text));
  }
  return joined(pairs, "&");
}
