#include "common/account/Birthday.h"

#include <tuple>

#include "common/time/DateTime.h"

bool Birthday::IsUnder13() const {
  const CalendarValues today = DateTime::now().GetValues();
  return std::tuple(today.Year - 13, today.Month, today.Day) < std::tuple(Year, Month, Day);
}

std::string Birthday::FormatForEndpoint() const {
  return std::to_string(Year) + "-" + std::to_string(Month) + "-" + std::to_string(Day) + "T12:00:00.000Z";
}

std::string Birthday::ToString(std::string_view separator) const {
  const std::string between(separator);
  return std::to_string(Month) + between + std::to_string(Day) + between + std::to_string(Year);
}
