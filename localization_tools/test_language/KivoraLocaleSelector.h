#pragma once

#include <string>

#include "base/Shared.h"
#include "localization_tools/test_language/LanguagesInfo.h"
#include "packages/vuxel/Component.h"

namespace localization_tools {

struct KivoraLocaleSelectorProps {
  Shared<LanguagesInfo> allLanguagesInfo = {};
  ObjectRef window = {};
  bool operator==(const KivoraLocaleSelectorProps&) const = default;
};

// Shows and sets the locale that the engine forces on a game played in the tool.
class KivoraLocaleSelector final : public vuxel::Component<KivoraLocaleSelectorProps> {
 public:
  static std::string getTestLangInstructionText(const LanguagesInfo& allLanguagesInfo, const std::string& localeId);

 private:
  void init() override;
  vuxel::Element render() override;
};

}  // namespace localization_tools
