#include "common/localization/Localization.h"

#include "base/Error.h"
#include "base/Folders.h"
#include "base/Table.h"

namespace {

constexpr std::array<std::string_view, 17> LOCALES = {"bg-bg", "de-de", "en-us", "es-es",  "fr-fr", "id-id",
                                                      "it-it", "ja-jp", "ko-kr", "pt-br",  "ru-ru", "th-th",
                                                      "tr-tr", "vi-vn", "zh-cn", "zh-qxm", "zh-tw"};

// Only these names reach the disk. "es" alone, which "es-mx" falls back to, is the first of its language.
const std::string_view* knownLocale(std::string_view id) {
  const auto isIt = [&](std::string_view locale) { return locale == id || locale.substr(0, 2) == id; };
  return std::find_if(LOCALES.begin(), LOCALES.end(), isIt);
}

std::shared_ptr<const LocaleTable> tableOf(std::string_view locale) {
  static std::map<std::string_view, std::shared_ptr<const LocaleTable>> tables;
  const std::string_view* const known = knownLocale(locale);
  if (known == LOCALES.end()) return nullptr;
  auto& table = tables[*known];
  if (!table) {
    const Table file = Table::read(dataFile("texts/" + std::string(*known) + ".tsv"));
    LocaleTable texts;
    for (const Table::Row& row : file.rows()) texts.emplace(row["key"], row["text"]);
    table = std::make_shared<const LocaleTable>(std::move(texts));
  }
  return table;
}

}  // namespace

LocalizationContext::Translations Localization::translationsFor(std::string_view locale) {
  LocalizationContext::Translations translations;
  for (std::string& language : LocalizationContext::getRelevantLanguages(locale)) {
    if (auto table = tableOf(language)) translations.emplace(std::move(language), std::move(table));
  }
  return translations;
}

void Localization::SetLocale(std::string locale) {
  _context.addTranslations(translationsFor(locale));
  _locale = std::move(locale);
  changed.fire();
}

std::string Localization::Format(std::string_view key, const TextArguments& arguments) const {
  if (key.empty()) throw Error("ERROR: NO STRING FOR KEY");
  return _context.getString(_locale, key, arguments);
}
