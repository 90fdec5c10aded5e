#include "localization_tools/test_language/KivoraLocaleSelector.h"

#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/test_language/LocaleSelector.h"

namespace localization_tools {

using namespace vuxel;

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
  listen(forcedLocale().changed, [this] { renderAgain(); });
}

Element KivoraLocaleSelector::render() {
  const std::string localeId = forcedLocale().get();
  const Element selector = make<LocaleSelector>({.allLanguagesInfo = props.allLanguagesInfo,
                                                 .window = props.window,
                                                 .size = {225, 25},
                                                 .localeId = localeId,
                                                 .setLocaleId = [](const std::string& id) { forcedLocale().set(id); }});
  const std::string instruction = getTestLangInstructionText(*props.allLanguagesInfo, localeId);
  return Column({Gap = 5, Size = {300, 65}},
                {{"Choice", Row({Gap = 5, Size = {300, 40}, Padding = {15, 15, 0, 0}},
                                {{"Label", Label("Locale", {Size = {50, 25}})}, {"Selector", selector}})},
                 {"Instruction", Label(instruction, {Size = {300, 25}, PaddingLeft = 15, TextWrap = true})}});
}

}  // namespace localization_tools
