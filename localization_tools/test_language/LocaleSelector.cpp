#include "localization_tools/test_language/LocaleSelector.h"

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "localization_tools/controls/Dropdown.h"
#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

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
  for (const Language& language : props.AllLanguagesInfo->languageInfoTable) {
    items.push_back({language.languageName, [this, code = language.localeCode] { props.SetLocaleId(code); }});
  }
  items.push_back({CUSTOM, [this] {
                     props.SetLocaleId("");
                     if (_textBox) engine::current().input().focus(*_textBox);
                   }});
  const Element dropdown =
      vuxel::make<Dropdown>({.Window = props.Window,
                             .CurrentText = getMenuTextForLocale(*props.AllLanguagesInfo, props.LocaleId),
                             .ListItemHeight = 25,
                             .ListItems = std::move(items)});
  const Element textBox =
      vuxel::TextBox({Ref = _textBox, Text = props.LocaleId, TextSize = 12, TextColor = theme().BrightText,
                      TextXAlignment = Align::Start, ClearTextOnFocus = false, Size = Length2(1, 0, 1, 0), bare(),
                      LostFocus = [this](const Object& box, bool, const Input*) { props.SetLocaleId(box.get(Text)); }});
  return Row(5, {Size = props.Size},
             {{"Dropdown", vuxel::Frame({Size = pixels(170, 25), bare()}, {{"Dropdown", dropdown}})},
              {"Id", vuxel::Frame({Size = pixels(50, 25), BackgroundColor = theme().MainBackground,
                                   BorderColor = theme().Border, BorderSizePixel = 1, PaddingLeft = pixels(4)},
                                  {{"TextBox", textBox}})}});
}

}  // namespace localization_tools
