#include "localization_tools/test_language/KivoraLocaleSelector.h"

#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/controls/Layout.h"
#include "localization_tools/test_language/LocaleSelector.h"

namespace localization_tools {

namespace {

Live<std::string>& forcedLocale() { return engine::current().host().locale.forced; }

}  // namespace

std::string KivoraLocaleSelector::getTestLangInstructionText(const LanguagesInfo& allLanguagesInfo,
                                                             const std::string& localeId) {
  const LanguagesInfo::Locale* const locale = findLocale(allLanguagesInfo, localeId);
  if (!locale) return "";
  return fill("Cloud table will fetch translations for %s (%s)", {locale->languageName, locale->languageCode});
}

void KivoraLocaleSelector::init() {
  state.LocaleId = forcedLocale().get();
  listen(forcedLocale().changed,
         [this] { setState([](KivoraLocaleSelectorState& next) { next.LocaleId = forcedLocale().get(); }); });
}

Element KivoraLocaleSelector::render() {
  const Element selector =
      vuxel::make<LocaleSelector>({.AllLanguagesInfo = props.AllLanguagesInfo,
                                   .Window = props.Window,
                                   .Size = pixels(225, 25),
                                   .LocaleId = state.LocaleId,
                                   .SetLocaleId = [](const std::string& id) { forcedLocale().set(id); }});
  const std::string instruction = getTestLangInstructionText(*props.AllLanguagesInfo, state.LocaleId);
  return Column(
      5, {Size = pixels(300, 65)},
      {{"Choice", Row(5, {Size = pixels(300, 40), PaddingLeft = pixels(15), PaddingTop = pixels(15)},
                      {{"Label", Label("Locale", {Size = pixels(50, 25)})}, {"Selector", selector}})},
       {"Instruction", Label(instruction, {Size = pixels(300, 25), PaddingLeft = pixels(15), TextWrap = true})}});
}

}  // namespace localization_tools
