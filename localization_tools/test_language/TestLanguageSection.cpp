#include "localization_tools/test_language/TestLanguageSection.h"

#include "localization_tools/controls/Layout.h"
#include "localization_tools/test_language/KivoraLocaleSelector.h"

namespace localization_tools {

Element TestLanguageSection(Shared<LanguagesInfo> allLanguagesInfo, ObjectRef window) {
  return Column(5, {Size = pixels(300, 100)},
                {{"Title", Label("Test Language", {Size = pixels(300, 20)})},
                 {"Selector", vuxel::make<KivoraLocaleSelector>({std::move(allLanguagesInfo), std::move(window)})}});
}

}  // namespace localization_tools
