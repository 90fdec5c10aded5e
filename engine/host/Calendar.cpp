#include "engine/host/Calendar.h"

#include <unicode/datefmt.h>
#include <unicode/dtfmtsym.h>
#include <unicode/timezone.h>

#include "base/Error.h"

namespace engine {

namespace {

icu::Locale localeOf(std::string_view id) {
  // What follows an "@" are settings, and not all that a text may say there exist.
  const icu::Locale locale = icu::Locale::createCanonical(std::string(id.substr(0, id.find('@'))).c_str());
  return locale.isBogus() ? icu::Locale::getEnglish() : locale;
}

std::string utf8(const icu::UnicodeString& text) {
  std::string out;
  return text.toUTF8String(out);
}

std::string written(icu::DateFormat* made, double zoneSeconds) {
  const std::unique_ptr<icu::DateFormat> format(made);
  if (!format) throw Error("There is no such date format");
  format->setTimeZone(*icu::TimeZone::getGMT());
  icu::UnicodeString text;
  return utf8(format->format(zoneSeconds * 1000, text));
}

template <std::size_t N>
void copy(std::array<std::string, N>& names, const icu::UnicodeString* from, int count) {
  for (int i = 0; i < count && i < static_cast<int>(N); ++i) names[static_cast<std::size_t>(i)] = utf8(from[i]);
}

}  // namespace

CalendarNames calendarNames(std::string_view localeId) {
  UErrorCode status = U_ZERO_ERROR;
  const icu::DateFormatSymbols symbols(localeOf(localeId), status);
  if (U_FAILURE(status)) throw Error("No calendar names for " + std::string(localeId));
  using Symbols = icu::DateFormatSymbols;
  CalendarNames names;
  int count = 0;
  copy(names.shortMonths, symbols.getMonths(count, Symbols::FORMAT, Symbols::ABBREVIATED), 12);
  copy(names.longMonths, symbols.getMonths(count, Symbols::FORMAT, Symbols::WIDE), 12);
  // ICU counts weekdays from 1.
  copy(names.shortWeekdays, symbols.getWeekdays(count, Symbols::FORMAT, Symbols::ABBREVIATED) + 1, 7);
  copy(names.longWeekdays, symbols.getWeekdays(count, Symbols::FORMAT, Symbols::WIDE) + 1, 7);
  const icu::UnicodeString* const halves = symbols.getAmPmStrings(count);
  names.am = utf8(halves[0]);
  names.pm = utf8(halves[1]);
  return names;
}

std::string shortDate(double zoneSeconds, std::string_view localeId) {
  UErrorCode status = U_ZERO_ERROR;
  return written(icu::DateFormat::createInstanceForSkeleton("yMd", localeOf(localeId), status), zoneSeconds);
}

std::string mediumDate(double zoneSeconds, std::string_view localeId, bool withTime) {
  using Format = icu::DateFormat;
  return written(withTime ? Format::createDateTimeInstance(Format::kMedium, Format::kShort, localeOf(localeId))
                          : Format::createDateInstance(Format::kMedium, localeOf(localeId)),
                 zoneSeconds);
}

}  // namespace engine
