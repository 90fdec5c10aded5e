#include "localization_tools/LocalizationTools.h"

#include "common/configuration/Features.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/embedded_table/EmbeddedTableSection.h"
#include "localization_tools/game_table/GameTableSection.h"
#include "localization_tools/test_language/TestLanguageSection.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

Element LocalizationTools::render() {
  constexpr double RIBBON = 20;
  constexpr double WIDTH = 330;  // of a section, with what lies round it
  const bool isNewer = flags::LocalizationToolsPluginV2Enabled();
  const Element gameTable = make<GameTableSection>({props.window, _setMessage});
  const Children sections =
      isNewer ? Children{{"GameTable", gameTable}, {"EmbeddedTable", make<EmbeddedTableSection>({})}}
              : Children{{"TestLanguage", TestLanguageSection(props.allLanguagesInfo, props.window->content)},
                         {"GameTable", gameTable}};
  const Element panel =
      Column({Gap = 5, Size = WHOLE, BackgroundColor = theme().MainBackground, Padding = {5, 5, 0, 0}}, sections);
  const Element scrollingArea =
      ScrollingFrame({Size = {WHOLE, WHOLE - (RIBBON + 1)}, CanvasSize = {WIDTH, isNewer ? 420 : 320},
                      BackgroundColor = theme().ScrollBarBackground, BorderColor = theme().Border,
                      ScrollBarThickness = 8.0, ScrollBarColor = theme().ScrollBar},
                     {{"Panel", panel}});
  const Element ribbon = Frame({Size = {WHOLE, RIBBON}, Position = {0, WHOLE - RIBBON},
                                BackgroundColor = theme().RibbonTab, BorderColor = theme().Border},
                               {{"Message", Label(state.message, {Size = {WHOLE - 5, WHOLE}, Position = {5, 0}})}});
  return Fragment({{"Sections", scrollingArea}, {"Ribbon", ribbon}});
}

}  // namespace localization_tools
