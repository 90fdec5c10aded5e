#include "app/sign_up/DateHelper.h"

#include <algorithm>
#include <tuple>

namespace app {

std::string DateHelper::monthKey(int month) {
  return "CommonUI.Controls.Birthdaypicker.Label." + std::string(MONTHS.at(static_cast<std::size_t>(month) - 1));
}

std::array<TimeUnit, 3> DateHelper::order(std::string_view localeId) {
  using enum TimeUnit;
  const std::string_view language = localeId.substr(0, 2);
  if (localeId == "en-us") return {Months, Days, Years};
  if (language == "ja" || language == "ko" || language == "zh") return {Years, Months, Days};
  return {Days, Months, Years};
}

int DateHelper::getLastDayOfTheMonthInYear(int month, int year) {
  if (month == 2) return (year % 4 == 0 && year % 100 != 0) || year % 400 == 0 ? 29 : 28;
  return month == 4 || month == 6 || month == 9 || month == 11 ? 30 : 31;
}

Birthday DateHelper::today() {
  const CalendarValues now = DateTime::now().GetValues();
  return {now.Month, now.Day, now.Year};
}

Birthday DateHelper::nearestValid(Birthday date) {
  const Birthday now = today();
  if (std::tie(date.Year, date.Month, date.Day) > std::tie(now.Year, now.Month, now.Day))
    return {now.Month, now.Day, std::min(date.Year, now.Year)};
  date.Day = std::min(date.Day, getLastDayOfTheMonthInYear(date.Month, date.Year));
  return date;
}

}  // namespace app
