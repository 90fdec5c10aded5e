#include "common/localization/NumberLocalization.h"

#include "base/Text.h"
#include "packages/loggard/Logging.h"

namespace {

struct Denomination {
  double value;
  std::string_view suffix;
};

struct NumberFormat {
  std::string_view decimalSeparator, groupDelimiter;
  std::vector<Denomination> denominations;  // increasing
};

const NumberFormat& formatOf(std::string_view locale) {
  static const NumberFormat ENGLISH = {".", ",", {{1, ""}, {1e3, "K"}, {1e6, "M"}, {1e9, "B"}}};
  static const NumberFormat SPANISH = {",", ".", {{1, ""}, {1e3, " mil"}, {1e6, " M"}}};
  static const std::map<std::string_view, NumberFormat> FORMATS = {
      {"en-us", ENGLISH},
      {"en-gb", ENGLISH},
      {"es-es", SPANISH},
      {"es-mx", SPANISH},
      {"fr-fr", {",", " ", {{1, ""}, {1e3, " k"}, {1e6, " M"}, {1e9, " Md"}}}},
      {"de-de", {",", " ", {{1, ""}, {1e3, " Tsd."}, {1e6, " Mio."}, {1e9, " Mrd."}}}},
      {"pt-br", {",", ".", {{1, ""}, {1e3, " mil"}, {1e6, " mi"}, {1e9, " bi"}}}},
      {"zh-cn", {".", ",", {{1, ""}, {1e3, "千"}, {1e4, "万"}, {1e8, "亿"}}}},
      {"zh-tw", {".", ",", {{1, ""}, {1e3, "千"}, {1e4, "萬"}, {1e8, "億"}}}},
      {"ko-kr", {".", ",", {{1, ""}, {1e3, "천"}, {1e4, "만"}, {1e8, "억"}}}},
      {"ja-jp", {".", ",", {{1, ""}, {1e3, "千"}, {1e4, "万"}, {1e8, "億"}}}},
      {"it-it", {",", " ", {{1, ""}, {1e3, " mila"}, {1e6, " Mln"}, {1e9, " Mld"}}}},
      {"ru-ru", {",", ".", {{1, ""}, {1e3, " тыс"}, {1e6, " млн"}, {1e9, " млрд"}}}},
      {"id-id", {",", ".", {{1, ""}, {1e3, " rb"}, {1e6, " jt"}, {1e9, " M"}}}},
      {"vi-vn", {".", " ", {{1, ""}, {1e3, " N"}, {1e6, " Tr"}, {1e9, " T"}}}},
      {"th-th", {".", ",", {{1, ""}, {1e3, " พ"}, {1e4, " ม"}, {1e5, " ส"}, {1e6, " ล"}}}},
      {"tr-tr", {",", ".", {{1, ""}, {1e3, " B"}, {1e6, " Mn"}, {1e9, " Mr"}}}}};
  const auto found = FORMATS.find(locale);
  if (found != FORMATS.end()) return found->second;
  Logging::warn("Warning: Locale not found: '" + std::string(locale) + "', reverting to 'en-us' instead.");
  return ENGLISH;
}

// A plain decimal text with the locale's separators.
std::string written(std::string_view plain, const NumberFormat& format) {
  const std::size_t point = std::min(plain.find('.'), plain.size());
  const std::size_t sign = plain.starts_with('-') ? 1 : 0;
  std::string text(plain.substr(0, sign));
  for (std::size_t i = sign; i < point; ++i) {
    if (i > sign && (point - i) % 3 == 0) text.append(format.groupDelimiter);
    text += plain[i];
  }
  if (point + 1 < plain.size()) text.append(format.decimalSeparator).append(plain.substr(point + 1));
  return text;
}

const Denomination& denominationOf(double number, const NumberFormat& format, bool rounds) {
  const auto& all = format.denominations;
  for (std::size_t i = all.size() - 1; i > 0; --i) {
    const double threshold = all[i].value - (rounds ? all[i - 1].value / 2 : 0);
    if (threshold <= std::abs(number)) return all[i];
  }
  return all.front();
}

double cut(double value, bool rounds) { return rounds ? std::floor(value + 0.5) : std::trunc(value); }

}  // namespace

namespace NumberLocalization {

std::string localize(double number, std::string_view locale) {
  return number == 0 ? "0" : localize(numberText(number), locale);
}

std::string localize(std::string_view digits, std::string_view locale) { return written(digits, formatOf(locale)); }

std::string abbreviate(double number, std::string_view locale, RoundingBehaviour roundingBehaviour) {
  if (number == 0) return "0";
  const bool rounds = roundingBehaviour != RoundingBehaviour::Truncate;
  const NumberFormat& format = formatOf(locale);
  const Denomination& denomination = denominationOf(number, format, rounds);

  // Three significant digits first, then one decimal.
  double value = number / denomination.value;
  const double digits = std::floor(std::log10(std::abs(value)) + 1);
  const double multiplier = std::pow(10, 3 - digits);
  value = cut(value * multiplier, rounds) / multiplier;
  value = cut(value * 10, rounds) / 10;
  return written(numberText(value), format).append(denomination.suffix);
}

}  // namespace NumberLocalization
