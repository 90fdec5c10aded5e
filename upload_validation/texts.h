#pragma once

#include <string>
#include <string_view>

#include "engine/inspection/InspectedObject.h"

namespace UGCValidation {

template <class Texts>
std::string join(const Texts& texts, std::string_view separator) {
  std::string joined;
  for (const std::string& text : texts) {
    if (&text != &*texts.begin()) joined += separator;
    joined += text;
  }
  return joined;
}

std::string valueToString(const engine::PropertyValue& propValue);  // as reasons show it: "0.13, 2, -0.12"

}  // namespace UGCValidation
