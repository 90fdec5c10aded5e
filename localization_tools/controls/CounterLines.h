#pragma once

#include <string>

#include "localization_tools/controls/Checkbox.h"

namespace localization_tools {

struct CounterColors {
  Color enabledColor, disabledColor;  // disabled: nothing to count, or not checked
};

vuxel::Element NumRowsLine(const std::string& preText, int numRows, CheckboxProps checkbox,
                           const CounterColors& colors);
vuxel::Element NumTranslationsLine(const std::string& preText, int numTranslations, bool isChecked,
                                   const CounterColors& colors);

}  // namespace localization_tools
