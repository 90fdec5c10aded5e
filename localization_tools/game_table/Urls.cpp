#include "localization_tools/game_table/Urls.h"

#include <string_view>
#include <vector>

#include "base/Text.h"
#include "common/configuration/Features.h"
#include "engine/Engine.h"
#include "engine/web/Address.h"
#include "engine/web/Web.h"

namespace localization_tools::Urls {

namespace {

bool drop(std::string_view& text, std::string_view prefix) {
  if (!text.starts_with(prefix)) return false;
  text.remove_prefix(prefix.size());
  return true;
}

std::string_view hostOf(std::string_view address) { return address.substr(0, address.find_first_of("/:")); }

// The hosts whose services have addresses of their own, without "www."; by default the site's.
std::vector<std::string> siteHosts(std::string_view site) {
  const std::string named = flags::LocalizationToolsSiteHosts();
  if (named.empty()) return {std::string(hostOf(site))};
  std::vector<std::string> hosts;
  for (std::size_t from = 0; from <= named.size();) {
    const std::size_t comma = std::min(named.find(',', from), named.size());
    if (comma > from) hosts.push_back(named.substr(from, comma - from));
    from = comma + 1;
  }
  return hosts;
}

std::string serviceUrl(std::string_view service, std::string_view baseUrl) {
  std::string_view site = baseUrl;
  const bool isPlain = !drop(site, "https://") && drop(site, "http://");
  const std::string_view host = hostOf(site);
  const std::string start =
      (isPlain && engine::isLocalHost(host) ? "http://" : "https://") + std::string(service) + ".";
  if (flags::LocalizationToolsBaseUrlFixEnabled()) {
    drop(site, "www.");
    return start + std::string(site);
  }
  drop(site, "m.");
  std::string_view bare = site;
  drop(bare, "www.");
  for (const std::string& host : siteHosts(bare)) {
    if (bare.starts_with(host)) return start + std::string(bare);
  }
  return "https://" + std::string(site);
}

}  // namespace

std::string GetSiteUrl() { return lowered(engine::current().web().siteAddress()); }

std::string GetApiUrlFromBaseUrl(const std::string& baseUrl) { return serviceUrl("api", baseUrl); }

std::string GetGameInternationalizationUrlFromBaseUrl(const std::string& baseUrl) {
  return serviceUrl("gameinternationalization", baseUrl);
}

std::string GetLocalizationTablesFromBaseUrl(const std::string& baseUrl) {
  return serviceUrl("localizationtables", baseUrl);
}

std::string GetTranslationRolesUrlFromBaseUrl(const std::string& baseUrl) {
  return serviceUrl("translationroles", baseUrl);
}

std::string GetLocaleUrlFromBaseUrl(const std::string& baseUrl) { return serviceUrl("locale", baseUrl); }

}  // namespace localization_tools::Urls
