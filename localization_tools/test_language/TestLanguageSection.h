#pragma once

#include "base/Shared.h"
#include "engine/ObjectRef.h"
#include "localization_tools/test_language/LanguagesInfo.h"
#include "packages/vuxel/Element.h"

namespace localization_tools {

// Chooses the language in which the game is played in the tool.
vuxel::Element TestLanguageSection(Shared<LanguagesInfo> allLanguagesInfo, ObjectRef window);

}  // namespace localization_tools
