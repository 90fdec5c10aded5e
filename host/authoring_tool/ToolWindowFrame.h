#pragma once

#include "engine/host/ToolHost.h"
#include "packages/vuxel/Element.h"

namespace host {

constexpr double DOCK_WIDTH = 360;

// A window of the tool while it is shown: its title and close control around what the plug-in puts into it. A docked
// one is as high as its parent, a modal one stands in the middle.
vuxel::Element ToolWindowFrame(engine::ToolWindow& window);

}  // namespace host
