#include "site/timeText.h"

#include <array>
#include <ctime>

#include "engine/Engine.h"
#include "engine/Scheduler.h"

namespace site {

std::string timeText(double sinceStart) {
  const Scheduler& clock = engine::current().scheduler();
  const auto seconds = static_cast<std::time_t>(clock.wallTime() - clock.now() + sinceStart);
  std::tm fields{};
  gmtime_r(&seconds, &fields);
  std::array<char, 32> text{};
  return {text.data(), std::strftime(text.data(), text.size(), "%Y-%m-%dT%H:%M:%SZ", &fields)};
}

}  // namespace site
