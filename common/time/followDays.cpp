#include "common/time/followDays.h"

#include "common/time/DateTime.h"
#include "engine/Tasks.h"
#include "packages/vuxel/Component.h"

namespace {

// Midnight comes with a full hour.
Promise<Done> renderHourly(vuxel::ComponentBase& component) {
  for (;;) {
    const CalendarValues now = DateTime::now().GetValues();
    co_await wait(3600 - 60 * now.Minute - now.Seconds);
    component.renderAgain();
  }
}

}  // namespace

void followDays(vuxel::ComponentBase& component) { component.run(renderHourly(component)); }
