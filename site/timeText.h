#pragma once

#include <string>

namespace site {

std::string timeText(double sinceStart);  // of the program, in seconds: "2026-12-23T04:50:00.000Z"

}  // namespace site
