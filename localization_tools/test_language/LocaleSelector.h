#pragma once

#include <string>

#include "base/Shared.h"
#include "localization_tools/test_language/LanguagesInfo.h"
#include "packages/vuxel/Component.h"

namespace localization_tools {

struct LocaleSelectorProps {
  Shared<LanguagesInfo> allLanguagesInfo = {};
  ObjectRef window = {};  // for the list's curtain
  Length2 size = {};
  std::string localeId = {};
  Callback<void(const std::string&)> setLocaleId = {};
  bool operator==(const LocaleSelectorProps&) const = default;
};

// A locale from the platform's list, or any other that is typed in.
class LocaleSelector final : public vuxel::Component<LocaleSelectorProps> {
 public:
  static std::string getMenuTextForLocale(const LanguagesInfo& allLanguagesInfo, const std::string& localeId);

 private:
  vuxel::Element render() override;

  const ObjectRef _textBox = ObjectRef::slot();
};

// By the engine's id, which has a hyphen ("en-us"); null for one that the platform does not list.
const LanguagesInfo::Locale* findLocale(const LanguagesInfo& allLanguagesInfo, std::string localeId);

}  // namespace localization_tools
