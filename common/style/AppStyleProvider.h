#pragma once

#include <string>

#include "packages/uikivo/Style.h"
#include "packages/vuxel/Element.h"

// What components of every program draw with: `theme().TextDefault`, `textLook(font().Body, theme().TextDefault)`.
using uikivo::buttonFill;
using uikivo::buttonStroke;
using uikivo::fittingLook;
using uikivo::font;
using uikivo::textLook;
using uikivo::theme;

struct AppStyle {
  std::string themeName = "light", fontName = "gotham";
  bool operator==(const AppStyle&) const = default;
};

// The named style for everything below, until somebody there replaces it through context<uikivo::StyleSource>().
vuxel::Element AppStyleProvider(const AppStyle& style, vuxel::Children children);
