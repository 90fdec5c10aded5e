#include "common/localization/LocalizationContext.h"

#include "base/Error.h"

namespace {

constexpr std::string_view ENGLISH = "en-us";

std::string_view baseLanguageOf(std::string_view language) {  // "" for none
  std::size_t end = 0;
  while (end < language.size() && isLetterOrDigit(language[end])) ++end;
  const bool isFollowed = end < language.size() && (language[end] == '-' || language[end] == '_');
  return isFollowed ? language.substr(0, end) : std::string_view();
}

std::string quoted(std::string_view text) {
  std::string out = "\"";
  for (const char c : text) {
    if (c == '"' || c == '\\' || c == '\n') out += '\\';
    out += c;
  }
  return out + '"';
}

std::string filled(std::string_view text, const TextArguments& arguments) {
  std::string out;
  while (true) {
    const std::size_t open = text.find('{');
    const std::size_t close = open == std::string_view::npos ? open : text.find('}', open);
    if (close == std::string_view::npos) return out.append(text);
    const auto argument = arguments.find(text.substr(open + 1, close - open - 1));
    if (argument == arguments.end()) {
      out.append(text.substr(0, close + 1));
    } else {
      out.append(text.substr(0, open)).append(argument->second.text());
    }
    text.remove_prefix(close + 1);
  }
}

}  // namespace

std::vector<std::string> LocalizationContext::getRelevantLanguages(std::string_view primaryLanguage) {
  std::vector<std::string> languages = {std::string(primaryLanguage)};
  if (const auto base = baseLanguageOf(primaryLanguage); !base.empty()) languages.emplace_back(base);
  languages.emplace_back(ENGLISH);
  return languages;
}

std::string LocalizationContext::getString(std::string_view language, std::string_view key,
                                           const TextArguments& parameters) const {
  const std::string_view base = baseLanguageOf(language);
  for (const std::string_view id : {language, base, ENGLISH}) {
    const auto table = _translations.find(id);
    if (table == _translations.end()) continue;
    const auto text = table->second->find(key);
    if (text != table->second->end()) return filled(text->second, parameters);
  }
  throw Error("Couldn't find value for translation key " + quoted(key) + "!\nTried these languages: " +
              std::string(language) + ", " + std::string(base.empty() ? "nil" : base) + ", " + std::string(ENGLISH));
}
