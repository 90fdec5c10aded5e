#include "localization_tools/test_language/TestLanguageSection.h"

#include "localization_tools/controls/Label.h"
#include "localization_tools/test_language/KivoraLocaleSelector.h"

namespace localization_tools {

using namespace vuxel;

Element TestLanguageSection(Shared<LanguagesInfo> allLanguagesInfo, ObjectRef window) {
  return Column({Gap = 5, Size = {300, 100}},
                {{"Title", Label("Test Language", {Size = {300, 20}})},
                 {"Selector", make<KivoraLocaleSelector>({std::move(allLanguagesInfo), std::move(window)})}});
}

}  // namespace localization_tools
