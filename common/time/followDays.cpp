#include "common/time/followDays.h"

#include "common/time/DateTime.h"
#include "engine/Tasks.h"
#include "packages/vuxel/Component.h"

namespace {

Promise<Done> renderDaily(vuxel::ComponentBase& component) {
  for (;;) {
    const double day = startOfDay();
    co_await wait(60 - DateTime::now().GetValues().Seconds);
    if (startOfDay() != day) component.renderAgain();
  }
}

}  // namespace

void followDays(vuxel::ComponentBase& component) { component.run(renderDaily(component)); }

double startOfDay() {
  const CalendarValues now = DateTime::now().GetValues();
  return DateTime(now.Year, now.Month, now.Day, 0, 0, 0, TimeZone::Current).GetUnixTimestamp();
}
