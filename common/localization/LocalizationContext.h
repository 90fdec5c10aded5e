#pragma once

#include <concepts>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "base/Text.h"

using LocaleTable = std::map<std::string, std::string, std::less<>>;  // text by key

class TextArgument {  // a text, or a number in its plain decimal form
 public:
  TextArgument(std::string text) : _text(std::move(text)) {}  // NOLINT
  TextArgument(std::string_view text) : _text(text) {}        // NOLINT
  TextArgument(const char* text) : _text(text) {}             // NOLINT
  template <class N>
  requires std::is_arithmetic_v<N> TextArgument(N number) : _text(numberText(static_cast<double>(number))) {}  // NOLINT
  const std::string& text() const { return _text; }
  bool operator==(const TextArgument&) const = default;

 private:
  std::string _text;
};
using TextArguments = std::map<std::string, TextArgument, std::less<>>;

// Turns keys into texts: the locale's own table first, then its base language's, then English.
class LocalizationContext {
 public:
  using Translations = std::map<std::string, std::shared_ptr<const LocaleTable>, std::less<>>;  // by language id

  explicit LocalizationContext(Translations translations) : _translations(std::move(translations)) {}
  void addTranslations(Translations translations) {
    _translations = std::move(translations);
  }  // in place of the old ones

  // The ids whose tables a locale needs: "es-mx", "es", "en-us".
  static std::vector<std::string> getRelevantLanguages(std::string_view primaryLanguage);

  // Each "{name}" that has an argument is replaced by it as it stands; the others stay. Throws for a key that no table
  // holds.
  std::string getString(std::string_view language, std::string_view key, const TextArguments& parameters = {}) const;

 private:
  Translations _translations;
};
