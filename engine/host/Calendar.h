#pragma once

#include <array>
#include <string>
#include <string_view>

namespace engine {

struct CalendarNames {  // in one language
  std::array<std::string, 12> shortMonths, longMonths;
  std::array<std::string, 7> shortWeekdays, longWeekdays;  // from Sunday
  std::string am, pm;
};
CalendarNames calendarNames(std::string_view localeId);

// Dates as a locale writes them; an id that names none stands for English. The seconds are those of the zone to show.
std::string shortDate(double zoneSeconds, std::string_view localeId);                  // "1/20/2015"
std::string mediumDate(double zoneSeconds, std::string_view localeId, bool withTime);  // "Jan 20, 2015", and the time

}  // namespace engine
