#pragma once

namespace vuxel {
class ComponentBase;
}

// The same times read otherwise on another day, and in another time zone: then it renders the component again. Children
// that show times get `startOfDay()` as a property, so that they do so, too.
void followDays(vuxel::ComponentBase& component);
double startOfDay();  // today's, where the device is
