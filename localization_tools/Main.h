#pragma once

#include <memory>

namespace localization_tools {

// The plug-in's entry: its toolbar and its window in the authoring tool. It runs as long as what this gives is kept.
std::shared_ptr<void> Main();

bool IsEdit();  // off while a game is played in the tool

}  // namespace localization_tools
