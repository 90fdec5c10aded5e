#pragma once

#include <hb.h>

#include <memory>
#include <string>
#include <vector>

#include "engine/Values.h"

namespace engine {

enum class HanForms { Japanese, Korean, Simplified, Traditional };
HanForms hanFormsOf(std::string_view locale);  // "zh-tw"; the simplified ones unless the language has its own

// The faces that texts are drawn with, by number. A file is opened, and mapped into memory, when it is first needed.
class Fonts {
 public:
  static constexpr int NONE = -1;

  Fonts();

  static int find(const FontFace& face);  // the nearest one of the bundled family
  static std::string file(int font);      // whose first face has this font's glyphs

  // The font that has all these characters: the wanted one or else its nearest stand-in. One that has only the first of
  // them is better than none.
  int covering(std::u32string_view characters, int wanted, HanForms forms);
  hb_font_t* open(int font);  // throws Failure

 private:
  struct Close {
    void operator()(hb_font_t* font) const { hb_font_destroy(font); }
  };
  bool isInstalled(int font);
  bool has(int font, char32_t character);

  std::vector<std::unique_ptr<hb_font_t, Close>> _open;
};

}  // namespace engine
