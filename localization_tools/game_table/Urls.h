#pragma once

#include <string>

// Where a service of the platform is, by the site's own address in lower case: "https://www.kivora.example/".
namespace localization_tools::Urls {

std::string GetApiUrlFromBaseUrl(const std::string& baseUrl);
std::string GetGameInternationalizationUrlFromBaseUrl(const std::string& baseUrl);
std::string GetLocalizationTablesFromBaseUrl(const std::string& baseUrl);
std::string GetTranslationRolesUrlFromBaseUrl(const std::string& baseUrl);
std::string GetLocaleUrlFromBaseUrl(const std::string& baseUrl);

}  // namespace localization_tools::Urls
