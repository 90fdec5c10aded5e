#include "localization_tools/LocalizationTools.h"

#include "common/configuration/Settings.h"
#include "localization_tools/controls/Layout.h"
#include "localization_tools/embedded_table/EmbeddedTableSection.h"
#include "localization_tools/game_table/GameTableSection.h"
#include "localization_tools/test_language/TestLanguageSection.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

Element LocalizationTools::render() {
  constexpr double RIBBON = 20;
  constexpr double WIDTH = 330;  // of a section, with what lies round it
  const bool isNewer = settings::flagAtStart("LocalizationToolsPluginV2Enabled");
  const Element gameTable = vuxel::make<GameTableSection>({props.Window, _setMessage});
  const Children sections =
      isNewer ? Children{{"GameTable", gameTable}, {"EmbeddedTable", vuxel::make<EmbeddedTableSection>({})}}
              : Children{{"TestLanguage", TestLanguageSection(props.AllLanguagesInfo, props.Window->content)},
                         {"GameTable", gameTable}};
  const Element panel =
      Column(5,
             {Size = Length2(1, 0, 1, 0), BackgroundTransparency = 0.0, BackgroundColor = theme().MainBackground,
              PaddingLeft = pixels(5), PaddingTop = pixels(5)},
             sections);
  const Element scrollingArea =
      vuxel::ScrollingFrame({Size = Length2(1, 0, 1, -RIBBON - 1), CanvasSize = pixels(WIDTH, isNewer ? 420 : 320),
                             BackgroundColor = theme().ScrollBarBackground, BorderColor = theme().Border,
                             BorderSizePixel = 1, ScrollBarThickness = 8.0, ScrollBarColor = theme().ScrollBar},
                            {{"Panel", panel}});
  const Element ribbon =
      vuxel::Frame({Size = Length2(1, 0, 0, RIBBON), Position = Length2(0, 0, 1, -RIBBON),
                    BackgroundColor = theme().RibbonTab, BorderColor = theme().Border, BorderSizePixel = 1},
                   {{"Message", Label(state.Message, {Size = Length2(1, -5, 1, 0), Position = pixels(5, 0)})}});
  return vuxel::Fragment({{"Sections", scrollingArea}, {"Ribbon", ribbon}});
}

}  // namespace localization_tools
