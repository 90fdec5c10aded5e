#pragma once

#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "engine/host/ToolHost.h"

// A localization table has two forms: the tool's, which CSV files hold, and the cloud service's.
namespace localization_tools {

using engine::KvrEntry;

struct Translation {
  std::string locale;  // a language code such as "es", whatever the service calls it
  std::string translationText;
  bool delete_ = false;
  bool operator==(const Translation&) const = default;
};

// A row in the service's form; also a change of one. Key, source and context identify it.
struct WebEntry {
  std::string key, source, context;
  std::string example = {};
  std::vector<Translation> translations = {};
  bool delete_ = false;
  bool operator==(const WebEntry&) const = default;
};

struct Language {
  std::string languageName;  // "English"
  std::string localeCode;    // "en_us"
  bool operator==(const Language&) const = default;
};
using LanguageTable = std::map<std::string, Language>;  // by language code, in lower case
using LanguageSet = std::set<std::string>;              // of language codes

// What a table holds. The texts list each value once, sorted and joined by ", ".
struct TableSummary {
  int totalRows = 0;
  int totalTranslations = 0;  // in languages that the platform supports
  std::string supportedLocales;
  std::string unsupportedLocales;  // as written in the table
  std::string newLanguages;        // that the game does not have yet
  LanguageSet newLanguagesSet;
};

struct ConversionInfo {
  std::vector<WebEntry> entries;
  TableSummary summary;
};

std::string withPlainLineEnds(std::string_view text);  // each "\n", whatever program wrote them

// Leaves out what is in no supported language. Without the game's languages none is new. Examples and translations get
// plain line ends; the texts that identify an entry stay as they are.
ConversionInfo KvrEntriesToWebEntries(const std::vector<KvrEntry>& kvrEntries,
                                      const LanguageTable& allSupportedLanguages,
                                      const LanguageSet* gameSupportedLanguages = nullptr);

// Appends the rows of a reply; throws a Failure for one that is no list of entries.
void AddWebEntriesToKvrEntries(const Json& webEntries, std::vector<KvrEntry>& kvrEntries);

}  // namespace localization_tools
