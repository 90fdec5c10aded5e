#include "drawing/FontFile.h"

#include <cairo.h>
#include <ft2build.h>

#include <cmath>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "base/Error.h"

namespace drawing {

struct FontFile::State {
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  ~State() {
    if (face) FT_Done_Face(face);
    if (library) FT_Done_FreeType(library);
  }
};

FontFile::FontFile(const std::string& file, int face) : _state(std::make_unique<State>()) {
  if (FT_Init_FreeType(&_state->library) != 0 || FT_New_Face(_state->library, file.c_str(), face, &_state->face) != 0) {
    throw Failure("Cannot read the font " + file);
  }
}

FontFile::~FontFile() = default;

unsigned FontFile::named(const std::string& name) const { return FT_Get_Name_Index(_state->face, name.c_str()); }

unsigned FontFile::glyphOf(char32_t character) const { return FT_Get_Char_Index(_state->face, character); }

double FontFile::advance(unsigned glyph) const {
  if (FT_Load_Glyph(_state->face, glyph, FT_LOAD_NO_SCALE) != 0) return 0;
  return static_cast<double>(_state->face->glyph->metrics.horiAdvance) / _state->face->units_per_EM;
}

double FontFile::capitals() const {
  if (FT_Load_Glyph(_state->face, glyphOf('H'), FT_LOAD_NO_SCALE) != 0) return 0.7;
  return static_cast<double>(_state->face->glyph->metrics.horiBearingY) / _state->face->units_per_EM;
}

namespace {

struct Pen {  // from font units to the path
  cairo_t* cairo;
  double x, baseline, scale;
  double lastX = 0, lastY = 0;

  void go(const FT_Vector* to) {
    lastX = x + static_cast<double>(to->x) * scale;
    lastY = baseline - static_cast<double>(to->y) * scale;
  }
};

int moveTo(const FT_Vector* to, void* data) {
  Pen& pen = *static_cast<Pen*>(data);
  cairo_close_path(pen.cairo);
  pen.go(to);
  cairo_move_to(pen.cairo, pen.lastX, pen.lastY);
  return 0;
}

int lineTo(const FT_Vector* to, void* data) {
  Pen& pen = *static_cast<Pen*>(data);
  pen.go(to);
  cairo_line_to(pen.cairo, pen.lastX, pen.lastY);
  return 0;
}

int cubicTo(const FT_Vector* first, const FT_Vector* second, const FT_Vector* to, void* data) {
  Pen& pen = *static_cast<Pen*>(data);
  pen.go(first);
  const double x1 = pen.lastX;
  const double y1 = pen.lastY;
  pen.go(second);
  const double x2 = pen.lastX;
  const double y2 = pen.lastY;
  pen.go(to);
  cairo_curve_to(pen.cairo, x1, y1, x2, y2, pen.lastX, pen.lastY);
  return 0;
}

int conicTo(const FT_Vector* control, const FT_Vector* to, void* data) {
  Pen& pen = *static_cast<Pen*>(data);
  const double fromX = pen.lastX;
  const double fromY = pen.lastY;
  pen.go(control);
  const double x = pen.lastX;
  const double y = pen.lastY;
  pen.go(to);
  cairo_curve_to(pen.cairo, fromX + (x - fromX) * 2 / 3, fromY + (y - fromY) * 2 / 3,
                 pen.lastX + (x - pen.lastX) * 2 / 3, pen.lastY + (y - pen.lastY) * 2 / 3, pen.lastX, pen.lastY);
  return 0;
}

}  // namespace

void FontFile::addPath(cairo_t* cairo, unsigned glyph, double x, double baseline, double size) const {
  if (FT_Load_Glyph(_state->face, glyph, FT_LOAD_NO_SCALE) != 0) return;
  if (_state->face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return;
  Pen pen{cairo, x, baseline, size / _state->face->units_per_EM};
  constexpr FT_Outline_Funcs FUNCTIONS = {moveTo, lineTo, conicTo, cubicTo, 0, 0};
  FT_Outline_Decompose(&_state->face->glyph->outline, &FUNCTIONS, &pen);
  cairo_close_path(cairo);
}

GlyphMask FontFile::mask(unsigned glyph, const GlyphShape& shape) const {
  const FT_Face face = _state->face;
  const auto fixed = [](double value, double one) { return static_cast<FT_Long>(std::lround(value * one)); };
  if (FT_Set_Char_Size(face, 0, fixed(shape.size, 64), 72, 72) != 0) return {};
  // Straight text snaps to whole pixels upwards only, so its widths stay what layout measured.
  const FT_Int32 flags = shape.isStraight() ? FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING;
  if (FT_Load_Glyph(face, glyph, flags | FT_LOAD_NO_BITMAP) != 0 || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
    return {};
  if (!shape.isStraight() || shape.xx != 1 || shape.yy != 1) {
    const FT_Matrix matrix{fixed(shape.xx, 65536), fixed(-shape.xy, 65536), fixed(-shape.yx, 65536),
                           fixed(shape.yy, 65536)};
    FT_Outline_Transform(&face->glyph->outline, &matrix);
  }
  FT_Outline_Translate(&face->glyph->outline, fixed(shape.x, 64), fixed(-shape.y, 64));
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};

  const FT_Bitmap& drawn = face->glyph->bitmap;
  GlyphMask mask{face->glyph->bitmap_left,
                 -face->glyph->bitmap_top,
                 static_cast<int>(drawn.width),
                 static_cast<int>(drawn.rows),
                 {}};
  mask.cover.reserve(static_cast<std::size_t>(drawn.width) * drawn.rows);
  for (unsigned y = 0; y < drawn.rows; ++y) {
    const unsigned char* const row = drawn.buffer + static_cast<std::ptrdiff_t>(y) * drawn.pitch;
    mask.cover.insert(mask.cover.end(), row, row + drawn.width);
  }
  return mask;
}

}  // namespace drawing
