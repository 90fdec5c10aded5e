#pragma once

#include <string>

namespace localization_tools::Urls {

std::string GetSiteUrl();  // in lower case: "https://www.kivora.example/"

// Where a service of the platform is, by the site's address.
std::string GetApiUrlFromBaseUrl(const std::string& baseUrl);
std::string GetGameInternationalizationUrlFromBaseUrl(const std::string& baseUrl);
std::string GetLocalizationTablesFromBaseUrl(const std::string& baseUrl);
std::string GetTranslationRolesUrlFromBaseUrl(const std::string& baseUrl);
std::string GetLocaleUrlFromBaseUrl(const std::string& baseUrl);

}  // namespace localization_tools::Urls
