#pragma once

#include <string>

#include "engine/Values.h"
#include "packages/vuxel/Element.h"

namespace engine {
class ToolHost;
}

namespace localization_tools {

// What every control of the plug-in is drawn with. It follows the authoring tool's theme.
struct Theme {
  Color BrightText, DimmedText, WarningText, ErrorText, LinkText;
  Color MainButton, RibbonTab, Border, MainBackground, ScrollBar, ScrollBarBackground, Hover, Pressed,
      InputFieldBackground;
  std::string ProgressSpinnerImageUrl;
  std::string ExportButtonImage = "kvrasset://textures/localizationExport.png";
  std::string ImportButtonImage = "kvrasset://textures/localizationImport.png";
  struct OnOff {
    std::string On, Off;
    bool operator==(const OnOff&) const = default;
  } TextCaptureButtonImage = {"kvrasset://textures/localizationUIScrapingOn.png",
                              "kvrasset://textures/localizationUIScrapingOff.png"};
  double SectionLabelTextSize = 10;
  double ButtonTextLabelSize = 6;
  FontFace LinkTextFont = {"Arial"};
  double LinkTextTextSize = 12;
  bool operator==(const Theme&) const = default;
};

Theme ForgewellTheme(const engine::ToolHost& tool);  // as the tool looks now

vuxel::Element ForgewellThemeProvider(vuxel::Element content);
const Theme& theme();  // of the nearest provider above; while rendering

}  // namespace localization_tools
