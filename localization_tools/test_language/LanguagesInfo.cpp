#include "localization_tools/test_language/LanguagesInfo.h"

namespace localization_tools {

LanguagesInfo languagesInfoOf(const LanguageTable& languages) {
  LanguagesInfo info;
  for (const auto& [code, language] : languages) {
    info.languageInfoTable.push_back(language);
    info.localeInfoTable[language.localeCode] = {language.languageName, code};
  }
  std::stable_sort(info.languageInfoTable.begin(), info.languageInfoTable.end(),
                   [](const Language& a, const Language& b) { return a.languageName < b.languageName; });
  return info;
}

}  // namespace localization_tools
