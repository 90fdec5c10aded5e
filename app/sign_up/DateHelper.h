#pragma once

#include <array>
#include <string>
#include <string_view>

#include "common/account/Birthday.h"
#include "common/time/DateTime.h"

// Dates as people choose them.
namespace app::DateHelper {

inline constexpr std::array<std::string_view, 12> MONTHS = {"January",   "February", "March",    "April",
                                                            "May",       "June",     "July",     "August",
                                                            "September", "October",  "November", "December"};
std::string monthKey(int month);                           // of its name, from 1 on
std::array<TimeUnit, 3> order(std::string_view localeId);  // in which a date is read: Months, Days, Years
int getLastDayOfTheMonthInYear(int month, int year);
Birthday today();                      // where the device is
Birthday nearestValid(Birthday date);  // no day that is still to come, or that its month lacks

}  // namespace app::DateHelper
