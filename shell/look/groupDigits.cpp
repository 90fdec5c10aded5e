#include "shell/look/groupDigits.h"

#include <array>
#include <utility>

#include "base/Text.h"
#include "common/text/StringUtilities.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace shell {

namespace {

std::string_view delimiterOf(std::string_view locale) {
  constexpr std::string_view NO_BREAK = "\u00A0", COMMA = ",";
  constexpr std::array<std::pair<std::string_view, std::string_view>, 16> DELIMITERS = {{{"zh-hk", ""},
                                                                                         {"zh-tw", ""},
                                                                                         {"nb-no", NO_BREAK},
                                                                                         {"fi-fi", NO_BREAK},
                                                                                         {"fr-fr", NO_BREAK},
                                                                                         {"es-es", " "},
                                                                                         {"ru-ru", " "},
                                                                                         {"pl-pl", " "},
                                                                                         {"sv-se", " "},
                                                                                         {"nl-nl", "."},
                                                                                         {"it-it", "."},
                                                                                         {"tr-tr", "."},
                                                                                         {"da-dk", "."},
                                                                                         {"de-de", "."},
                                                                                         {"pt-br", "."},
                                                                                         {"pt-pt", "."}}};
  const std::string wanted = lowered(locale);
  for (const auto& [id, delimiter] : DELIMITERS)
    if (id == wanted) return delimiter;
  return COMMA;
}

}  // namespace

std::string groupDigits(std::string_view number, std::string_view locale) {
  std::string text(StringTrim(number));
  const std::size_t first = text.starts_with('-') ? 1 : 0;
  std::size_t end = first;
  while (end < text.size() && isDigit(text[end])) ++end;
  for (; end > first + 3; end -= 3) text.insert(end - 3, delimiterOf(locale));
  return text;
}

std::string groupDigits(std::string_view number) {
  return groupDigits(number, engine::current().host().locale.current.get());
}

}  // namespace shell
