#pragma once

#include "base/Callback.h"
#include "base/Shared.h"
#include "packages/vuxel/Element.h"

namespace localization_tools {

struct PatchInfo;

// Tells what an upload will do to the game's cloud table and asks whether it shall.
vuxel::Element UploadDialogContent(Shared<PatchInfo> patchInfo, Callback<void()> okay, Callback<void()> cancel);

}  // namespace localization_tools
