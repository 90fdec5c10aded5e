/*
 * Converts localization tables between the tool's rows and the service's entries. Rows become
 * entries with a summary gathered on the way; a JSON reply becomes rows that are appended, so
 * several replies can fill one vector. The two are not exact opposites: only the way to the
 * service evens out line ends, lowers language codes and drops unsupported languages.
 */
#include "localization_tools/game_table/Conversion.h"

#include "base/Text.h"

namespace localization_tools {

namespace {

// A value without text becomes an empty string, so the callers need no check for optional fields.
std::string textOf(const Json& value) { return value.text().value_or(""); }

}  // namespace

std::string withPlainLineEnds(std::string_view text) {
  std::string plain;
  for (std::size_t i = 0; i < text.size(); ++i) {
    // In "a\r\nb\rc" the first \r is dropped because a \n follows, and the second, which stands
    // alone, becomes \n: the result is "a\nb\nc". A \r at the very end also becomes \n, since
    // substr may start at the size and is then empty.
    if (text[i] != '\r') {
      plain += text[i];
    } else if (!text.substr(i + 1).starts_with('\n')) {
      plain += '\n';
    }
  }
  return plain;
}

ConversionInfo KvrEntriesToWebEntries(const std::vector<KvrEntry>& kvrEntries,
                                      const LanguageTable& allSupportedLanguages,
                                      const LanguageSet* gameSupportedLanguages) {
  ConversionInfo info;
  LanguageSet supported;
  LanguageSet unsupported;
  info.entries.reserve(kvrEntries.size());
  for (const KvrEntry& row : kvrEntries) {
    WebEntry& entry =
        info.entries.emplace_back(WebEntry{row.Key, row.Source, row.Context, withPlainLineEnds(row.Example)});
    entry.translations.reserve(row.Values.size());
    for (const auto& [locale, text] : row.Values) {
      std::string code = lowered(locale);
      if (!allSupportedLanguages.contains(code)) {
        // Kept as the table writes it, while supported codes are collected in lower case: "ES" and
        // "es" count as one supported language.
        unsupported.insert(locale);
        continue;
      }
      supported.insert(code);
      if (gameSupportedLanguages && !gameSupportedLanguages->contains(code)) info.summary.newLanguagesSet.insert(code);
      // The code is moved only here, after the sets have taken their copies.
      entry.translations.push_back({std::move(code), withPlainLineEnds(text)});
      // An empty text counts as well.
      ++info.summary.totalTranslations;
    }
  }
  // A row that lost all its translations still counts and stays among the entries.
  info.summary.totalRows = static_cast<int>(kvrEntries.size());
  info.summary.supportedLocales = joined(supported, ", ");
  info.summary.unsupportedLocales = joined(unsupported, ", ");
  info.summary.newLanguages = joined(info.summary.newLanguagesSet, ", ");
  return info;
}

void AddWebEntriesToKvrEntries(const Json& webEntries, std::vector<KvrEntry>& kvrEntries) {
  if (!webEntries.isList()) throw Failure("Wrongly formatted web table.");
  for (const Json& entry : webEntries.items()) {
    const Json& identifier = entry["identifier"];
    if (!identifier.isRecord()) throw Failure("Wrongly formatted web table.");
    KvrEntry row{textOf(identifier["key"]),
                 textOf(identifier["source"]),
                 textOf(identifier["context"]),
                 textOf(entry["metadata"]["example"]),
                 {}};
    for (const Json& translation : entry["translations"].items()) {
      const auto locale = translation["locale"].text();
      if (!locale) throw Failure("Web table contained translation with no locale");
      // If a locale comes twice in an entry, the later text replaces the earlier one.
      row.Values[*locale] = textOf(translation["translationText"]);
    }
    kvrEntries.push_back(std::move(row));
  }
}

}  // namespace localization_tools
