#pragma once

#include <string>
#include <string_view>

#include "base/Enumeration.h"

ENUMERATION(RoundingBehaviour, RoundToClosest, Truncate);

// Numbers as a locale writes them. An id without a format of its own takes that of "en-us", with a warning.
namespace NumberLocalization {

std::string localize(double number, std::string_view locale);  // "7,857,000"
// The same for an amount that must keep all its digits.
std::string localize(std::string_view digits, std::string_view locale);
std::string abbreviate(double number, std::string_view locale,  // "7.8M"
                       RoundingBehaviour roundingBehaviour = RoundingBehaviour::RoundToClosest);

}  // namespace NumberLocalization
