/*
 * Shows the buttons for the tables in the place and passes their clicks to an
 * EmbeddedTableInterface. Whether text is being captured is not kept here: render reads it from
 * the host, a click changes it there, and the listener from init renders the section again. The
 * capture button therefore also follows a change that was made elsewhere.
 */
#include "localization_tools/embedded_table/EmbeddedTableSection.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/controls/IconButton.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

void EmbeddedTableSection::init() {
  // A click on the capture button changes neither props nor state of this component, so without
  // this listener the button would keep its old text and picture.
  listen(engine::current().host().tool.capturesText.changed, [this] { renderAgain(); });
}

Element EmbeddedTableSection::render() {
  // Read once, so that the text, the picture and the pressed look agree within one rendering.
  const bool isCapturing = engine::current().host().tool.capturesText.get();
  const Theme::OnOff& captureImage = theme().TextCaptureButtonImage;
  const Element title =
      Label("Embedded Localization Table", {Size = {WHOLE, 20}, TextSize = theme().SectionLabelTextSize});
  const Element capture =
      LabeledImageButton(isCapturing ? "Stop untranslated text capture" : "Start untranslated text capture",
                         {.buttonText = "Text Capture",
                          .buttonImage = isCapturing ? captureImage.On : captureImage.Off,
                          .activated = isCapturing,
                          .onActivated = [this] { _tables.ToggleTextScraperEnabled(); }});
  // The tooltip texts serve as the labels beside the buttons here.
  const Element exporting = LabeledImageButton(
      EXPORT_TOOLTIP, {.buttonText = "Export", .buttonImage = theme().ExportButtonImage, .onActivated = [this] {
                         _tables.PromptExportToCSVs();
                       }});
  const Element importing = LabeledImageButton(
      IMPORT_TOOLTIP, {.buttonText = "Import", .buttonImage = theme().ImportButtonImage, .onActivated = [this] {
                         _tables.PromptImportFromCSVs();
                       }});
  const Element buttons =
      Column({Gap = 3, Padding = {15, 15, 0, 0}}, {{"Capture", capture}, {"Export", exporting}, {"Import", importing}});
  return Column({Gap = 3}, {{"Title", title}, {"Buttons", buttons}});
}

}  // namespace localization_tools
