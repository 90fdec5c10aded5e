/*
 * Opens one face with FreeType and serves its glyphs in two ways: as outlines added to a cairo
 * path, or as finished masks of pixels at a given size and turn. Measures are taken in font units
 * and divided by the em, so they hold at any size. FreeType loads each glyph into the face's
 * single slot, so a call overwrites what the last one left there, and even const methods need
 * calls on one object to be serialised.
 */
#include "drawing/FontFile.h"

#include <ft2build.h>

#include <algorithm>
#include <cmath>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include "base/Error.h"
#include "drawing/Cairo.h"

namespace drawing {

struct FontFile::State {
  FT_Library library = nullptr;
  FT_Face face = nullptr;
  ~State() {
    // The face belongs to the library, so it goes first; the checks cover a constructor that threw
    // halfway.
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
  // Unscaled metrics do not depend on the size that mask() last set: an advance of 512 at 1024
  // units per em gives 0.5.
  if (FT_Load_Glyph(_state->face, glyph, FT_LOAD_NO_SCALE) != 0) return 0;
  return static_cast<double>(_state->face->glyph->metrics.horiAdvance) / _state->face->units_per_EM;
}

double FontFile::capitals() const {
  // The top of an H above the baseline stands for all capitals; 0.7 serves where it cannot be
  // loaded.
  if (FT_Load_Glyph(_state->face, glyphOf('H'), FT_LOAD_NO_SCALE) != 0) return 0.7;
  return static_cast<double>(_state->face->glyph->metrics.horiBearingY) / _state->face->units_per_EM;
}

namespace {

struct Pen {  // from font units to the path
  cairo_t* cairo;
  double x, baseline, scale;
  double lastX = 0, lastY = 0;

  // Font units point upwards and cairo's downwards, hence the minus for y. The point is kept
  // because conicTo needs to know where the last segment ended.
  void go(const FT_Vector* to) {
    lastX = x + static_cast<double>(to->x) * scale;
    lastY = baseline - static_cast<double>(to->y) * scale;
  }
};

int moveTo(const FT_Vector* to, void* data) {
  Pen& pen = *static_cast<Pen*>(data);
  // FreeType does not announce a contour's end, so the next one closes it and addPath closes the
  // last. Before the first there is nothing to close.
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
  // Cairo has only cubic curves; the same curve results when both controls lie two thirds of the
  // way to the quadratic one. From 0 over 3 to 6 they are 2 and 4.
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

namespace {

// A glyph that is a picture of one size.
GlyphMask colored(FT_Face face, unsigned glyph, const GlyphShape& shape) {
  // Selects the first of the face's fixed sizes; the matrix below scales it to what is wanted.
  if (FT_Select_Size(face, 0) != 0 || FT_Load_Glyph(face, glyph, FT_LOAD_COLOR) != 0) return {};
  const FT_Bitmap& drawn = face->glyph->bitmap;
  if (drawn.pixel_mode != FT_PIXEL_MODE_BGRA || drawn.width == 0 || drawn.rows == 0) return {};
  const Surface picture(cairo_image_surface_create_for_data(
      drawn.buffer, CAIRO_FORMAT_ARGB32, static_cast<int>(drawn.width), static_cast<int>(drawn.rows), drawn.pitch));

  // A picture made for 128 pixels per em and wanted at 32 is scaled by 0.25.
  const double scale = shape.size / face->size->metrics.y_ppem;
  const cairo_matrix_t matrix{shape.xx * scale, shape.yx * scale, shape.xy * scale, shape.yy * scale, shape.x, shape.y};
  const double left = face->glyph->bitmap_left;
  const double top = -face->glyph->bitmap_top;
  double minX = HUGE_VAL, minY = HUGE_VAL, maxX = -HUGE_VAL, maxY = -HUGE_VAL;
  // Once turned, any corner may be the outermost, so all four are mapped to find the bounds.
  for (const auto& [across, down] : {std::pair(0, 0), std::pair(0, 1), std::pair(1, 0), std::pair(1, 1)}) {
    double x = left + across * static_cast<double>(drawn.width);
    double y = top + down * static_cast<double>(drawn.rows);
    cairo_matrix_transform_point(&matrix, &x, &y);
    minX = std::min(minX, x), minY = std::min(minY, y), maxX = std::max(maxX, x), maxY = std::max(maxY, y);
  }

  // Rounded outwards so that no edge is cut: from -3.2 to 5.1 gives left -4 and a width of 6 + 4 =
  // 10.
  GlyphMask mask{static_cast<int>(std::floor(minX)), static_cast<int>(std::floor(minY))};
  Bitmap bitmap(static_cast<int>(std::ceil(maxX)) - mask.left, static_cast<int>(std::ceil(maxY)) - mask.top);
  const Surface target = surfaceOf(bitmap);
  const Cairo cairo = cairoOn(target);
  // Cairo applies the later transform first: the glyph is turned about its origin, then moved so
  // that the mask's first pixel lies at 0, 0.
  cairo_translate(cairo.get(), -mask.left, -mask.top);
  cairo_transform(cairo.get(), &matrix);
  cairo_set_source_surface(cairo.get(), picture.get(), left, top);
  cairo_pattern_set_filter(cairo_get_source(cairo.get()), CAIRO_FILTER_GOOD);
  cairo_paint(cairo.get());
  // The drawing has to be in the pixels before they are moved into the mask.
  cairo_surface_flush(target.get());
  mask.width = bitmap.width;
  mask.height = bitmap.height;
  mask.colors = std::move(bitmap.pixels);
  return mask;
}

}  // namespace

GlyphMask FontFile::mask(unsigned glyph, const GlyphShape& shape) const {
  const FT_Face face = _state->face;
  if (!FT_IS_SCALABLE(face)) return colored(face, glyph, shape);
  const auto fixed = [](double value, double one) { return static_cast<FT_Long>(std::lround(value * one)); };
  // FreeType counts sizes in 64ths of a point, and at 72 dots per inch a point is a pixel.
  if (FT_Set_Char_Size(face, 0, fixed(shape.size, 64), 72, 72) != 0) return {};
  // Straight text snaps to whole pixels upwards only, so its widths stay what layout measured.
  const FT_Int32 flags = shape.isStraight() ? FT_LOAD_TARGET_LIGHT : FT_LOAD_NO_HINTING;
  if (FT_Load_Glyph(face, glyph, flags | FT_LOAD_NO_BITMAP) != 0 || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
    return {};
  if (!shape.isStraight() || shape.xx != 1 || shape.yy != 1) {
    // Factors are in 65536ths; the mixed ones change sign because FreeType's y axis points up.
    const FT_Matrix matrix{fixed(shape.xx, 65536), fixed(-shape.xy, 65536), fixed(-shape.yx, 65536),
                           fixed(shape.yy, 65536)};
    FT_Outline_Transform(&face->glyph->outline, &matrix);
  }
  // Moved after turning, so that the offset itself is not turned; a quarter of a pixel is 16.
  FT_Outline_Translate(&face->glyph->outline, fixed(shape.x, 64), fixed(-shape.y, 64));
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return {};

  const FT_Bitmap& drawn = face->glyph->bitmap;
  GlyphMask mask{face->glyph->bitmap_left,
                 -face->glyph->bitmap_top,
                 static_cast<int>(drawn.width),
                 static_cast<int>(drawn.rows),
                 {},
                 {}};
  mask.cover.reserve(static_cast<std::size_t>(drawn.width) * drawn.rows);
  for (unsigned y = 0; y < drawn.rows; ++y) {
    // Rows lie pitch bytes apart, which may be more than width; the padding is left out.
    const unsigned char* const row = drawn.buffer + static_cast<std::ptrdiff_t>(y) * drawn.pitch;
    mask.cover.insert(mask.cover.end(), row, row + drawn.width);
  }
  return mask;
}

}  // namespace drawing
