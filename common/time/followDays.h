#pragma once

namespace vuxel {
class ComponentBase;
}

// Renders it again when the device's date has changed: the same times read otherwise then.
void followDays(vuxel::ComponentBase& component);
