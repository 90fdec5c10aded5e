#pragma once

#include <map>
#include <string>
#include <vector>

#include "localization_tools/game_table/Conversion.h"

namespace localization_tools {

// The platform's languages for people to choose from.
struct LanguagesInfo {
  struct Locale {
    std::string languageName, languageCode;
  };
  std::vector<Language> languageInfoTable;        // by name
  std::map<std::string, Locale> localeInfoTable;  // by locale code, "en_us"
};

LanguagesInfo languagesInfoOf(const LanguageTable& languages);

}  // namespace localization_tools
