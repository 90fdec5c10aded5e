#include "shell/look/textLocale.h"

#include <algorithm>
#include <array>

#include "common/configuration/Features.h"

namespace shell {

std::string textLocale(std::string_view locale) {
  constexpr std::array<std::string_view, 9> WHOLE_NAMES = {"de-de", "en-us", "es-es", "fr-fr", "it-it",
                                                           "ja-jp", "pt-br", "ru-ru", "zh-tw"};
  const auto found = std::ranges::find_if(WHOLE_NAMES, [&](std::string_view known) {
    if (flags::XboxLocV2()) return known == locale;
    const bool isLanguage = known != "pt-br" && known != "zh-tw" && known != "en-us";  // these only as a whole
    return (known == locale && known != "zh-tw") ||
           (isLanguage && known.substr(0, 2) == locale.substr(0, locale.find('-')));
  });
  return std::string(found == WHOLE_NAMES.end() ? "en-us" : *found);
}

}  // namespace shell
