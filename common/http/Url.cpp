#include "common/http/Url.h"

#include "base/Json.h"
#include "common/configuration/Settings.h"
#include "common/text/Text.h"
#include "engine/Engine.h"
#include "engine/Local.h"
#include "engine/web/Web.h"

namespace {

struct OwnUrls {
  ServiceUrls urls{engine::current().web().siteAddress()};
};

// As `encodeURIComponent` does it: these characters stay beside letters and digits.
std::string encodedComponent(std::string_view text) {
  std::string out;
  for (const char c : text) {
    if (std::string_view("!*'()").find(c) == std::string_view::npos) {
      out += encodeUri(std::string_view(&c, 1));
    } else {
      out += c;
    }
  }
  return out;
}

class UrlPattern {
 public:
  explicit UrlPattern(std::string pattern) : _pattern(std::move(pattern)) {
    std::string_view rest = _pattern;
    const std::size_t scheme = rest.find("://");
    const std::size_t colon = rest.find(':', scheme == std::string_view::npos ? 0 : scheme + 3);
    if (colon == std::string_view::npos) throw Error("UrlBuilder: the pattern lacks its base: " + _pattern);
    _base = rest.substr(0, colon);
    _isHost = scheme != std::string_view::npos && scheme < colon;
    rest.remove_prefix(colon + 1);
    const std::size_t hash = rest.find('#');
    if (hash != std::string_view::npos) _hash = rest.substr(hash + 1);
    rest = rest.substr(0, hash);
    const std::size_t query = rest.find('?');
    if (query != std::string_view::npos) _query = TextUtility::Split(rest.substr(query + 1), "&");
    _path = TextUtility::Split(rest.substr(0, query), "/");
  }

  std::string operator()(const UrlBuilder::Input& input) const {
    std::string url = _isHost ? std::string(_base) : Url().service(_base);
    while (url.ends_with('/')) url.pop_back();

    for (const std::string& element : _path) {
      for (const std::string& value : valuesOf(element, input)) url.append("/").append(value);
    }
    std::vector<std::string> pairs;
    for (const std::string& element : _query) {
      const std::size_t equals = std::min(element.find('='), element.size());
      const std::string name = element.substr(0, std::min(equals + 1, element.size()));
      for (const std::string& value : valuesOf(element.substr(name.size()), input)) pairs.push_back(name + value);
    }
    if (!pairs.empty()) url.append("?").append(joined(pairs, "&"));
    if (!_hash.empty()) url.append("#").append(joined(valuesOf(_hash, input), ""));
    return url;
  }

 private:
  static std::vector<std::string> valuesOf(std::string_view element, const UrlBuilder::Input& input) {
    if (!element.starts_with('{') || !element.ends_with('}')) return {std::string(element)};
    std::string_view name = element.substr(1, element.size() - 2);
    const std::size_t bar = name.find('|');
    const bool isOptional = bar != std::string_view::npos;
    name = name.substr(0, bar);
    const auto found = input.find(std::string(name));
    const std::vector<std::string> texts = found == input.end() ? std::vector<std::string>() : found->second.texts();
    if (texts.empty() && !isOptional) throw Error("UrlBuilder: missing parameter: `" + std::string(element) + "`");
    std::vector<std::string> values;
    for (const std::string& text : texts) {
      if (!text.empty()) values.push_back(encodedComponent(text));
    }
    return values;
  }

  std::string _pattern, _base, _hash;
  std::vector<std::string> _path, _query;
  bool _isHost = false;
};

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
  BASE_URL_SECURE = BASE_URL.starts_with("http://") ? "https://" + BASE_URL.substr(7) : BASE_URL;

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
  BLOG_URL = settings::textAtStart("UniAppBlogUrl");
  CORP_URL = settings::textAtStart("UniAppCorpUrl");
}

std::string ServiceUrls::service(std::string_view label) const {
  return std::string("https://").append(label).append(".").append(DOMAIN);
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
    for (const std::string& text : value.texts()) pairs.push_back(name + "=" + text);
  }
  return joined(pairs, "&");
}

std::function<std::string(const UrlBuilder::Input&)> UrlBuilder::fromString(std::string pattern) {
  return
      [built = std::make_shared<const UrlPattern>(std::move(pattern))](const Input& input) { return (*built)(input); };
}
