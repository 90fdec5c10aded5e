#include "localization_tools/test_language/LocaleSelector.h"

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "localization_tools/controls/Dropdown.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

namespace {

constexpr const char* CUSTOM = "(Custom)";

}  // namespace

const LanguagesInfo::Locale* findLocale(const LanguagesInfo& allLanguagesInfo, std::string localeId) {
  std::replace(localeId.begin(), localeId.end(), '-', '_');
  const auto found = allLanguagesInfo.localeInfoTable.find(localeId);
  return found == allLanguagesInfo.localeInfoTable.end() ? nullptr : &found->second;
}

std::string LocaleSelector::getMenuTextForLocale(const LanguagesInfo& allLanguagesInfo, const std::string& localeId) {
  const LanguagesInfo::Locale* const locale = localeId.empty() ? nullptr : findLocale(allLanguagesInfo, localeId);
  return locale && !locale->languageName.empty() ? locale->languageName : CUSTOM;
}

Element LocaleSelector::render() {
  std::vector<DropdownItem> items;
  for (const Language& language : props.allLanguagesInfo->languageInfoTable) {
    items.push_back({language.languageName, [this, code = language.localeCode] { props.setLocaleId(code); }});
  }
  items.push_back({CUSTOM, [this] {
                     props.setLocaleId("");
                     if (_textBox) engine::current().input().focus(*_textBox);
                   }});
  const Element dropdown = make<Dropdown>({.window = props.window,
                                           .currentText = getMenuTextForLocale(*props.allLanguagesInfo, props.localeId),
                                           .listItemHeight = 25,
                                           .listItems = std::move(items)});
  const Element textBox =
      TextBox({Ref = _textBox, Text = props.localeId, TextSize = 12, TextColor = theme().BrightText,
               TextXAlignment = Align::Start, ClearTextOnFocus = false, Size = WHOLE,
               LostFocus = [this](const Object& box, bool, const Input*) { props.setLocaleId(box.get(Text)); }});
  return Row({Gap = 5, Size = props.size}, {{"Dropdown", Frame({Size = {170, 25}}, {{"Dropdown", dropdown}})},
                                            {"Id", Frame({Size = {50, 25}, BackgroundColor = theme().MainBackground,
                                                          BorderColor = theme().Border, PaddingLeft = 4},
                                                         {{"TextBox", textBox}})}});
}

}  // namespace localization_tools
