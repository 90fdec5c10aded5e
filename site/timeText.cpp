#include "site/timeText.h"

#include <array>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <ctime>

#include "engine/Engine.h"
#include "engine/Scheduler.h"

namespace site {

std::string timeText(double sinceStart) {
  const Scheduler& clock = engine::current().scheduler();
  const auto time = std::lldiv(std::llround((clock.wallTime() - clock.now() + sinceStart) * 1000), 1000);
  const std::time_t seconds = time.quot;
  std::tm fields{};
  gmtime_r(&seconds, &fields);
  std::array<char, 40> text{};
  const std::size_t size = std::strftime(text.data(), text.size(), "%Y-%m-%dT%H:%M:%S", &fields);
  std::snprintf(text.data() + size, text.size() - size, ".%03dZ", static_cast<int>(time.rem));
  return text.data();
}

}  // namespace site
