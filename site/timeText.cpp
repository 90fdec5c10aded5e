#include "site/timeText.h"

#include <array>
#include <cmath>
#include <cstdio>
#include <ctime>

#include "engine/Engine.h"
#include "engine/Scheduler.h"

namespace site {

std::string timeText(double sinceStart) {
  const Scheduler& clock = engine::current().scheduler();
  const double time = clock.wallTime() - clock.now() + sinceStart;
  const auto seconds = static_cast<std::time_t>(std::floor(time));
  std::tm fields{};
  gmtime_r(&seconds, &fields);
  std::array<char, 40> text{};
  const std::size_t size = std::strftime(text.data(), text.size(), "%Y-%m-%dT%H:%M:%S", &fields);
  std::snprintf(text.data() + size, text.size() - size, ".%03dZ", static_cast<int>((time - std::floor(time)) * 1000));
  return text.data();
}

}  // namespace site
