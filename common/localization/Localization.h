#pragma once

#include <string>
#include <string_view>

#include "base/Signal.h"
#include "common/localization/LocalizationContext.h"

// The app's texts in the current locale. data/texts holds a table for each locale id; a table is read once, on its
// first use.
class Localization {
 public:
  explicit Localization(std::string locale) : _locale(std::move(locale)), _context(translationsFor(_locale)) {}
  static Localization mock() { return Localization("en-us"); }

  const std::string& GetLocale() const { return _locale; }
  void SetLocale(std::string locale);  // fires `changed` for the same one too

  // Throws for a key without a text.
  std::string Format(std::string_view key, const TextArguments& arguments = {}) const;

  Signal<> changed;

 private:
  static LocalizationContext::Translations translationsFor(std::string_view locale);

  std::string _locale;
  LocalizationContext _context;
};
