#pragma once

#include "base/Callback.h"
#include "base/Shared.h"
#include "packages/vuxel/Element.h"

namespace localization_tools {

struct PatchInfo;

// Lists what would change in the game's translations, and asks before anything does.
vuxel::Element UploadDialogContent(Shared<PatchInfo> patchInfo, Callback<void()> okay, Callback<void()> cancel);

}  // namespace localization_tools
