#pragma once

#include <string>
#include <string_view>

// A date of birth.
struct Birthday {
  int Month = 1, Day = 1, Year = 1970;
  bool operator==(const Birthday&) const = default;

  bool IsUnder13() const;                                        // today, where the device is
  std::string FormatForEndpoint() const;                         // "1970-3-5T12:00:00.000Z", as the services want it
  std::string ToString(std::string_view separator = " ") const;  // "3 5 1970"
};
