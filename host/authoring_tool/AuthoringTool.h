#pragma once

#include <memory>

class Engine;

namespace host {

// A stand-in for the authoring tool with its localization plug-in: toolbars, docked windows beside the place that is
// edited, dialogs and file prompts. It runs as long as what this gives is kept.
std::shared_ptr<void> startAuthoringTool(Engine& engine);

}  // namespace host
