#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Text.h"

// The addresses of the platform's services, all made from the site's. They end in "/", those with a version in the
// version.
struct ServiceUrls {
  std::string PREFIX, DOMAIN;  // "www" and "kivora.example/"
  std::string BASE_URL, BASE_URL_SECURE;
  std::string API_URL, APIS_URL, AUTH_URL, ACCOUNT_SETTINGS_URL, ACCOUNT_SETTINGS, AVATAR_URL, CATALOG_URL,
      INVENTORY_URL, GAME_URL, GAME_ASSET_URL, GROUPS_URL, CHAT_URL, FRIEND_URL, PRESENCE_URL, METRICS_URL,
      NOTIFICATION_URL, REALTIME_URL, WEB_URL, WWW_URL, ADS_URL, SEARCH_URL, GAME_SEARCH_UI_TREATMENTS, FOLLOWINGS_URL,
      ECONOMY_URL, THUMBNAILS_URL, BADGES_URL, PREMIUM_FEATURES, LOCALE, APIS_RCS_URL, DISCUSSIONS_URL, CONTACTS_URL;
  std::string BLOG_URL, CORP_URL;  // elsewhere; from configuration

  explicit ServiceUrls(std::string siteAddress);
  std::string service(std::string_view label) const;  // "https://label.kivora.example/"

  std::string getUserProfileUrl(std::string_view userId) const;
  std::string getUserFriendsUrl(std::string_view userId) const;
  std::string getUserInventoryUrl(std::string_view userId) const;
  std::string getPlaceDefaultThumbnailUrl(std::string_view placeId, int width, int height) const;
  bool isVanitySite() const { return PREFIX != "www"; }
};
const ServiceUrls& Url();  // of the program's site

// A parameter's value: a text, a number, a truth, a list of texts (one pair each), or nothing (no pair).
class QueryParameter {
 public:
  QueryParameter(std::string text) : _texts{std::move(text)} {}     // NOLINT
  QueryParameter(const char* text) : _texts{text} {}                // NOLINT
  QueryParameter(bool value) : _texts{value ? "true" : "false"} {}  // NOLINT
  QueryParameter(int number) : _texts{std::to_string(number)} {}    // NOLINT
  QueryParameter(double number) : _texts{numberText(number)} {}     // NOLINT
  template <class Text>
  QueryParameter(const std::vector<Text>& list) : _texts(list.begin(), list.end()) {}  // NOLINT
  template <class T>
  QueryParameter(const std::optional<T>& value) {  // NOLINT
    value ? * this = QueryParameter(*value) : _isGiven = false;
  }
  const std::vector<std::string>& texts() const { return _texts; }
  bool isGiven() const { return _isGiven; }  // an empty list is

 private:
  std::vector<std::string> _texts;
  bool _isGiven = true;
};
using QueryParameters = std::vector<std::pair<std::string, QueryParameter>>;

// "name=value&name=value". The values are percent-encoded, all but their commas.
std::string makeQueryString(const QueryParameters& data);
