#pragma once

#include <string>

namespace site {

std::string isoText(double unixTime);  // "2026-12-23T04:50:00Z"

}  // namespace site
