#pragma once

#include <functional>
#include <string>

#include "base/Callback.h"
#include "base/Promise.h"
#include "engine/Values.h"
#include "packages/vuxel/Element.h"

namespace localization_tools {

using RenderDialogContent = std::function<vuxel::Element(Callback<void()> okay, Callback<void()> cancel)>;

// A modal window of the tool, until its content calls one of the two or the creator closes it. Resolves for `okay`,
// else rejects.
Promise<Done> ShowDialog(std::string title, Vector2 size, RenderDialogContent renderContent);

}  // namespace localization_tools
