#include "localization_tools/embedded_table/EmbeddedTableSection.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/controls/IconButton.h"
#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

void EmbeddedTableSection::init() {
  Live<bool>& capturesText = engine::current().host().tool.capturesText;
  state.isCapturing = capturesText.get();
  listen(capturesText.changed, [this, &capturesText] {
    setState([&](EmbeddedTableSectionState& next) { next.isCapturing = capturesText.get(); });
  });
}

Element EmbeddedTableSection::render() {
  const Theme::OnOff& captureImage = theme().TextCaptureButtonImage;
  const Element title =
      Label("Embedded Localization Table", {Size = Length2(1, 0, 0, 20), TextSize = theme().SectionLabelTextSize});
  const Element capture =
      LabeledImageButton(state.isCapturing ? "Stop untranslated text capture" : "Start untranslated text capture",
                         {.ButtonText = "Text Capture",
                          .ButtonImage = state.isCapturing ? captureImage.On : captureImage.Off,
                          .Activated = state.isCapturing,
                          .OnActivated = [this] { _tables.ToggleTextScraperEnabled(); }});
  const Element exporting = LabeledImageButton(
      EXPORT_TOOLTIP, {.ButtonText = "Export", .ButtonImage = theme().ExportButtonImage, .OnActivated = [this] {
                         _tables.PromptExportToCSVs();
                       }});
  const Element importing = LabeledImageButton(
      IMPORT_TOOLTIP, {.ButtonText = "Import", .ButtonImage = theme().ImportButtonImage, .OnActivated = [this] {
                         _tables.PromptImportFromCSVs();
                       }});
  const Element buttons = FitToContent(3, {PaddingLeft = pixels(15), PaddingTop = pixels(15)},
                                       {{"Capture", capture}, {"Export", exporting}, {"Import", importing}});
  return FitToContent(3, {}, {{"Title", title}, {"Buttons", buttons}});
}

}  // namespace localization_tools
