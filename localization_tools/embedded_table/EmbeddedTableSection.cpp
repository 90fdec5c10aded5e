#include "localization_tools/embedded_table/EmbeddedTableSection.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/controls/IconButton.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

void EmbeddedTableSection::init() {
  listen(engine::current().host().tool.capturesText.changed, [this] { renderAgain(); });
}

Element EmbeddedTableSection::render() {
  const bool isCapturing = engine::current().host().tool.capturesText.get();
  const Theme::OnOff& captureImage = theme().TextCaptureButtonImage;
  const Element title =
      Label("Embedded Localization Table", {Size = {WHOLE, 20}, TextSize = theme().SectionLabelTextSize});
  const Element capture =
      LabeledImageButton(isCapturing ? "Stop untranslated text capture" : "Start untranslated text capture",
                         {.ButtonText = "Text Capture",
                          .ButtonImage = isCapturing ? captureImage.On : captureImage.Off,
                          .Activated = isCapturing,
                          .OnActivated = [this] { _tables.ToggleTextScraperEnabled(); }});
  const Element exporting = LabeledImageButton(
      EXPORT_TOOLTIP, {.ButtonText = "Export", .ButtonImage = theme().ExportButtonImage, .OnActivated = [this] {
                         _tables.PromptExportToCSVs();
                       }});
  const Element importing = LabeledImageButton(
      IMPORT_TOOLTIP, {.ButtonText = "Import", .ButtonImage = theme().ImportButtonImage, .OnActivated = [this] {
                         _tables.PromptImportFromCSVs();
                       }});
  const Element buttons =
      Column({Gap = 3, Padding = {15, 15, 0, 0}}, {{"Capture", capture}, {"Export", exporting}, {"Import", importing}});
  return Column({Gap = 3}, {{"Title", title}, {"Buttons", buttons}});
}

}  // namespace localization_tools
