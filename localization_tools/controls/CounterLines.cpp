#include "localization_tools/controls/CounterLines.h"

#include "localization_tools/controls/Layout.h"

namespace localization_tools {

namespace {

Element line(std::string text, bool isEnabled, const CounterColors& colors, Element checkbox = {}) {
  const Color color = isEnabled ? colors.EnabledColor : colors.DisabledColor;
  return Row(5, {Size = Length2(1, 0, 0, 20)},
             {{"Label", Label(std::move(text), {Size = pixels(100, 20), TextColor = color})},
              {"Checkbox", std::move(checkbox)}});
}

}  // namespace

Element NumRowsLine(const std::string& preText, int numRows, CheckboxProps checkbox, const CounterColors& colors) {
  const bool isEnabled = numRows > 0 && checkbox.Checked;
  return line(preText + std::to_string(numRows) + " rows", isEnabled, colors,
              numRows > 0 ? vuxel::make<Checkbox>(std::move(checkbox)) : vuxel::nothing);
}

Element NumTranslationsLine(const std::string& preText, int numTranslations, bool isChecked,
                            const CounterColors& colors) {
  return line(preText + " " + std::to_string(numTranslations), numTranslations > 0 && isChecked, colors);
}

}  // namespace localization_tools
