#pragma once

#include "engine/host/Screen.h"
#include "packages/vuxel/Element.h"

namespace widgets {

// Darkens the whole screen and takes its touches. The content fills what the device's own bars leave of it.
vuxel::Element Shade(Vector2 screenSize, const engine::Insets& deviceInset, const vuxel::Element& content);

}  // namespace widgets
