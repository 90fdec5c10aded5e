#include "localization_tools/controls/CounterLines.h"

#include "localization_tools/controls/Label.h"

namespace localization_tools {

using namespace vuxel;

namespace {

Element line(std::string text, bool isEnabled, const CounterColors& colors, Element checkbox = {}) {
  const Color color = isEnabled ? colors.enabledColor : colors.disabledColor;
  return Row({Gap = 5, Size = {WHOLE, 20}}, {{"Label", Label(std::move(text), {Size = {100, 20}, TextColor = color})},
                                             {"Checkbox", std::move(checkbox)}});
}

}  // namespace

Element NumRowsLine(const std::string& preText, int numRows, CheckboxProps checkbox, const CounterColors& colors) {
  const bool isEnabled = numRows > 0 && checkbox.checked;
  return line(preText + std::to_string(numRows) + " rows", isEnabled, colors,
              numRows > 0 ? make<Checkbox>(std::move(checkbox)) : nothing);
}

Element NumTranslationsLine(const std::string& preText, int numTranslations, bool isChecked,
                            const CounterColors& colors) {
  return line(preText + " " + std::to_string(numTranslations), numTranslations > 0 && isChecked, colors);
}

}  // namespace localization_tools
