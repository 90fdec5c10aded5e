#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Enumeration.h"

ENUMERATION(TimeUnit, Seconds, Minutes, Hours, Days, Months, Years, Weeks);  // weeks begin on Sunday
enum class TimeZone { UTC = -2, Current = -1 };                              // Current: the device's

struct CalendarValues {
  int Year = 1970, Month = 1, Day = 1, Hour = 0, Minute = 0, Seconds = 0;
  int WeekDay = 5;  // 1 is Sunday
  bool operator==(const CalendarValues&) const = default;
};

// A moment. Format tokens: YYYY, MMMM, MMM, MM, M, DDDD and DDD (weekdays), DD, D, HH, H, hh, h, mm, m, ss, s, A, a,
// and the dates of the locale l ("1/20/2015"), ll ("Jan 20, 2015") and lll (that and the time). "[text]" stays text.
class DateTime {
 public:
  explicit DateTime(int year = 1970, int month = 1, int day = 1, int hour = 0, int minute = 0, double seconds = 0,
                    TimeZone zone = TimeZone::UTC);
  static DateTime now();
  static DateTime fromUnixTimestamp(double timestamp);
  // Nothing, and a warning, for an unreadable text.
  static std::optional<DateTime> fromIsoDate(std::string_view isoDate);

  double GetUnixTimestamp() const { return _value; }
  std::string GetIsoDate() const;  // in UTC
  CalendarValues GetValues(TimeZone zone = TimeZone::Current) const;
  std::string Format(std::string_view format, TimeZone zone = TimeZone::Current, std::string_view localeId = "") const;

  bool IsSame(const DateTime& other, TimeUnit granularity = TimeUnit::Seconds, TimeZone zone = TimeZone::Current) const;
  std::string GetLongRelativeTime(
      std::optional<DateTime> epoch = {}, TimeZone zone = TimeZone::Current,
      std::string_view localeId = "") const;  // "1:00 PM", "Sun | 1:00 PM", "Jan 20 | 1:00 PM"
  std::string GetShortRelativeTime(std::optional<DateTime> epoch = {}, TimeZone zone = TimeZone::Current,
                                   std::string_view localeId = "") const;

  bool operator==(const DateTime&) const = default;

 private:
  double _value = 0;
};
