/*
 * Paints a picture as a stack of parts into one bitmap. drawParts makes a single Brush and passes
 * it the parts from back to front; the brush finds a method by the part's kind. Shapes, icons and
 * letters become cairo paths that are filled or stroked, while soft lights and shadows are
 * computed pixel by pixel and written past cairo. Some parts depend on their neighbours, so the
 * brush looks one part back and one ahead and remembers the last icon's size. The context is
 * shared too, so a method that changes its dash, fill rule or transform puts it back.
 */
#include "drawing/Parts.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <random>

#include "base/Error.h"
#include "base/Folders.h"
#include "base/Text.h"
#include "drawing/Cairo.h"

namespace drawing {

namespace {

constexpr auto ICON_FONT = "/usr/share/fonts/truetype/materialdesignicons-webfont/materialdesignicons-webfont.ttf";
constexpr double FULL_TURN = 2 * std::numbers::pi;

// Eases from 0 to 1 with level ends: 0.25 gives about 0.16. Values outside are clamped, on which
// the callers rely.
double smooth(double at) {
  at = std::clamp(at, 0.0, 1.0);
  return at * at * (3 - 2 * at);
}

// Draws the parts of one picture into its bitmap.
class Brush {
 public:
  Brush(Bitmap& target, double unit, const PartFonts& fonts)
      : _target(target), _surface(surfaceOf(target)), _cairo(cairoOn(_surface)), _unit(unit), _fonts(fonts) {}

  void draw(std::span<const Part> parts, std::size_t index) {
    const Part& part = parts[index];
    _ground = index > 0 ? parts[index - 1].kind : std::string_view();
    const bool hasRing = index + 1 < parts.size() && parts[index + 1].kind == "ring";
    _rim = hasRing ? line(parts[index + 1].number(0)) : 0;
    cairo_set_source_rgba(cairo(), part.colour.r, part.colour.g, part.colour.b, part.colour.a);
    cairo_set_line_width(cairo(), 0);
    for (const auto& [kind, method] : METHODS) {
      if (part.kind == kind) return (this->*method)(part);
    }
    // Kinds are checked here and not when the table is read, so an unknown one fails only once it
    // is drawn.
    throw Failure("A picture cannot be drawn as \"" + std::string(part.kind) + "\"");
  }

 private:
  cairo_t* cairo() const { return _cairo.get(); }
  double width() const { return _target.width; }
  double height() const { return _target.height; }
  double smaller() const { return std::min(width(), height()); }

  struct Corners {
    double left = 0, right = 0;
  };
  void roundBox(double inset, Corners round) const {
    const double right = width() - inset;
    const double bottom = height() - inset;
    // With one side square, the other may use the full width: a 20 x 60 box allows a radius of 20
    // instead of 10.
    const bool isOneSided = round.left <= 0 || round.right <= 0;
    const double most = std::min((right - inset) / (isOneSided ? 1 : 2), (bottom - inset) / 2);
    const double left = std::clamp(round.left, 0.0, most);
    const double other = std::clamp(round.right, 0.0, most);
    // Starts apart from what the path already holds, such as the outer box of mask(). The arcs run
    // clockwise from the upper right, and cairo joins them with straight lines.
    cairo_new_sub_path(cairo());
    cairo_arc(cairo(), right - other, inset + other, other, -FULL_TURN / 4, 0);
    cairo_arc(cairo(), right - other, bottom - other, other, 0, FULL_TURN / 4);
    cairo_arc(cairo(), inset + left, bottom - left, left, FULL_TURN / 4, FULL_TURN / 2);
    cairo_arc(cairo(), inset + left, inset + left, left, FULL_TURN / 2, FULL_TURN * 3 / 4);
    cairo_close_path(cairo());
  }
  void ellipse(double inset, double from = 0, double to = FULL_TURN) const {
    cairo_new_sub_path(cairo());
    // The scale applies to the path alone; were it still set while stroking, the line would be of
    // uneven width. The bound of 0.01 keeps it invertible when the inset uses up the picture.
    cairo_save(cairo());
    cairo_translate(cairo(), width() / 2, height() / 2);
    cairo_scale(cairo(), std::max(width() / 2 - inset, 0.01), std::max(height() / 2 - inset, 0.01));
    cairo_arc(cairo(), 0, 0, 1, from, to);
    cairo_restore(cairo());
  }
  // Whole pixels, and at least one: 2 units at 1.6 give round(3.2) = 3, and 1 unit at 0.3 gives 1.
  double line(double units) const { return std::max(1.0, std::round(units * _unit)); }
  void strokeLine(double thickness, bool isDashed) const {
    cairo_set_line_width(cairo(), thickness);
    if (isDashed) {
      const double dash = std::max(3 * thickness, smaller() / 16);
      cairo_set_dash(cairo(), &dash, 1, 0);
    }
    cairo_stroke(cairo());
    cairo_set_dash(cairo(), nullptr, 0, 0);
  }

  void fill(const Part& part) {
    const double radius = part.number(0) * _unit;
    roundBox(0, {part.word(1) == "right" ? 0 : radius, part.word(1) == "left" ? 0 : radius});
    // A square laid over the rounded corner fills it up; both outlines run clockwise, so their
    // overlap stays filled.
    if (part.word(1) == "tail-left") cairo_rectangle(cairo(), 0, 0, radius, radius);
    if (part.word(1) == "tail-right") cairo_rectangle(cairo(), width() - radius, 0, radius, radius);
    cairo_fill(cairo());
  }
  void stroke(const Part& part) {
    const double thickness = line(part.number(1));
    // The path follows the line's middle, so its radius is smaller by half the thickness to give
    // the outer edge the wanted one: 8 with a line of 2 becomes 7.
    const double radius = std::max(0.0, part.number(0) * _unit - thickness / 2);
    const std::string_view side = part.word(2);
    roundBox(thickness / 2, {side == "right" ? 0 : radius, side == "left" ? 0 : radius});
    strokeLine(thickness, side == "dashed");
  }
  void circle(const Part&) {
    ellipse(_rim / 2);  // nothing of its colour shows outside a ring around it
    cairo_fill(cairo());
  }
  void ring(const Part& part) {
    const double thickness = line(part.number(0));
    ellipse(thickness / 2);
    strokeLine(thickness, part.word(1) == "dashed");
  }
  void arc(const Part& part) {
    const double thickness = line(part.number(2));
    const double step = FULL_TURN / part.number(1);
    constexpr double GAP = 0.04;
    // Angle 0 points right, so a quarter turn is taken off to begin at the top: part 1 of 4 runs
    // from -90 to 0 degrees, less GAP radians at each end.
    const double from = (part.number(0) - 1) * step - FULL_TURN / 4;
    ellipse(thickness / 2, from + GAP, from + step - GAP);
    strokeLine(thickness, false);
  }
  void triangle(const Part& part) {
    const std::string_view tip = part.word(0);
    const double w = width();
    const double h = height();
    using Corner = std::array<double, 2>;
    const double level = tip.starts_with("top-") ? 0 : h / 2;
    const std::array<Corner, 3> corners = tip == "down" ? std::array<Corner, 3>{{{0, 0}, {w, 0}, {w / 2, h}}}
                                          : tip == "up" ? std::array<Corner, 3>{{{0, h}, {w, h}, {w / 2, 0}}}
                                          : tip.ends_with("right")
                                              ? std::array<Corner, 3>{{{0, 0}, {0, h}, {w, level}}}
                                              : std::array<Corner, 3>{{{w, 0}, {w, h}, {0, level}}};
    for (const auto& [x, y] : corners) cairo_line_to(cairo(), x, y);
    cairo_fill(cairo());
  }
  void gradient(const Part& part) {
    const std::string_view end = part.word(0);
    const bool isUpright = end == "up" || end == "down";
    const bool isReversed = end == "up" || end == "left";
    const double length = isUpright ? height() : width();
    // The full colour sits at this end: with "up" and a height of 100 it is at 100 and fades out
    // at 0.
    const double from = isReversed ? length : 0;
    const double to = length - from;
    const Pattern pattern(isUpright ? cairo_pattern_create_linear(0, from, 0, to)
                                    : cairo_pattern_create_linear(from, 0, to, 0));
    const Colour& c = part.colour;
    cairo_pattern_add_color_stop_rgba(pattern.get(), 0, c.r, c.g, c.b, c.a);
    cairo_pattern_add_color_stop_rgba(pattern.get(), 1, c.r, c.g, c.b, 0);
    cairo_set_source(cairo(), pattern.get());
    cairo_paint(cairo());
  }
  void mask(const Part& part) {
    cairo_rectangle(cairo(), 0, 0, width(), height());
    part.word(0) == "circle" ? ellipse(0) : roundBox(0, {part.number(0) * _unit, part.number(0) * _unit});
    // The hole lies inside two outlines, which this rule leaves empty. Winding would fill it, and
    // has to return for fill(), whose tails overlap the box.
    cairo_set_fill_rule(cairo(), CAIRO_FILL_RULE_EVEN_ODD);
    cairo_fill(cairo());
    cairo_set_fill_rule(cairo(), CAIRO_FILL_RULE_WINDING);
  }

  // Replaces the pixels instead of blending, so nothing drawn before shows through. The opacity
  // must stay within 0 and 1, since it picks an entry of the table.
  template <class Opacity>  // of a pixel's middle
  void shade(const Colour& colour, Opacity opacity) {
    // One premultiplied pixel per alpha: with red at 0.5, entry 128 holds red 64. The colour's own
    // alpha comes in later, through the index.
    std::array<std::uint32_t, 256> pixels = {};
    for (std::size_t alpha = 0; alpha < pixels.size(); ++alpha) {
      const auto channel = [&](double value, int shift) {
        return static_cast<std::uint32_t>(std::lround(value * double(alpha))) << shift;
      };
      pixels[alpha] = channel(colour.b, 0) | channel(colour.g, 8) | channel(colour.r, 16) | channel(1, 24);
    }
    // Cairo must finish its drawing before the pixels are touched directly, and be told afterwards
    // that they changed.
    cairo_surface_flush(_surface.get());
    for (int y = 0; y < _target.height; ++y) {
      std::uint32_t* const row = _target.row(y);
      for (int x = 0; x < _target.width; ++x) {
        // Up to a step of noise, always the same, keeps wide shadows free of bands.
        const std::uint32_t noise =
            (static_cast<std::uint32_t>(x) * 0x9E3779B1U) ^ (static_cast<std::uint32_t>(y) * 0x85EBCA77U);
        // The divisor keeps this below 1, so the index is at most 255 and a clear pixel stays
        // clear. A level of 10.3 becomes 11 in about three of ten pixels.
        const double dither = static_cast<double>((noise * 0xC2B2AE3DU) >> 16) / 65537;
        row[x] = pixels[static_cast<std::size_t>(opacity(x + 0.5, y + 0.5) * colour.a * 255 + dither)];
      }
    }
    cairo_surface_mark_dirty(_surface.get());
  }
  void shadow(const Part& part) {
    const double reach = std::min(part.number(0) * _unit, smaller() / 2);
    shade(part.colour, [&](double x, double y) {
      // Depth into the margin, 0 further inside: at reach 10, a pixel 4 from one side only has 6,
      // thus smooth(0.4), about 0.35.
      const double dx = std::max(0.0, reach - std::min(x, width() - x));
      const double dy = std::max(0.0, reach - std::min(y, height() - y));
      return smooth(1 - std::hypot(dx, dy) / reach);
    });
  }
  void spot(const Part& part) {
    shade(part.colour,
          [&](double x, double y) { return smooth(1 - std::hypot(2 * x / width() - 1, 2 * y / height() - 1)); });
  }
  void band(const Part& part) {
    const double reach = part.number(0) / 200 * width();
    shade(part.colour, [&](double x, double) { return smooth(1 - std::abs(x - width() / 2) / reach); });
  }
  void vignette(const Part& part) {
    shade(part.colour, [&](double x, double y) {
      const double dx = 2 * x / width() - 1;
      const double dy = 2 * y / height() - 1;
      // Halving the squares makes the corners 1 and the middle of an edge about 0.71; up to 0.3
      // stays clear.
      return smooth((std::sqrt((dx * dx + dy * dy) / 2) - 0.3) / 0.7);
    });
  }

  void rays(const Part& part) {
    shade(part.colour, [&](double x, double y) {
      const double dx = 2 * x / width() - 1;
      const double dy = 2 * y / height() - 1;
      const double ray = 0.5 + 0.5 * std::cos(std::atan2(dy, dx) * part.number(0));
      return ray * smooth(1 - std::sqrt(dx * dx + dy * dy));
    });
  }

  void icon(const Part& part) {
    // The fonts are shared between drawings, and even looking at a glyph changes the font's state.
    const std::lock_guard reading(_fonts.mutex);
    const unsigned glyph = _fonts.icons.named(std::string(part.word(0)));
    if (glyph == 0) throw Failure("There is no icon \"" + std::string(part.word(0)) + "\"");
    // On a ground it keeps a margin, unless it is itself one that text stands on.
    const double share = _ground.empty()       ? 1
                         : _ground == "circle" ? (part.word(0) == "close-circle" ? 1.1 : 0.64)
                                               : 0.72;
    const double size = smaller() * share;
    _iconSize = size;
    constexpr double BASELINE = 0.875;  // of the icon font, from the em square's top
    _fonts.icons.addPath(cairo(), glyph, (width() - size) / 2, (height() - size) / 2 + BASELINE * size, size);
    cairo_fill(cairo());
  }
  void text(const Part& part) {
    const std::lock_guard reading(_fonts.mutex);
    const std::string_view letters = part.word(0);
    double ems = 0;
    for (const char letter : letters)
      ems += _fonts.letters.advance(_fonts.letters.glyphOf(static_cast<unsigned char>(letter)));
    const double capitals = _fonts.letters.capitals();
    const bool isAlone = _ground.empty();
    const double room = isAlone ? 1 : _ground == "circle" || _ground == "ring" ? 0.62 : 0.74;
    const double high = _ground == "icon" ? _iconSize : height();
    // The tighter of width and height decides. Alone in 100 x 40, with 2 ems and capitals of 0.7,
    // it is min(50, 45.7).
    const double size = std::min(width() * room / ems, high * (isAlone ? 0.8 : 0.44) / capitals);
    double x = (width() - ems * size) / 2;
    for (const char letter : letters) {
      const unsigned glyph = _fonts.letters.glyphOf(static_cast<unsigned char>(letter));
      _fonts.letters.addPath(cairo(), glyph, x, (height() + capitals * size) / 2, size);
      x += _fonts.letters.advance(glyph) * size;
    }
    cairo_fill(cairo());
  }
  void logo(const Part&) {  // a disc out of which a K is cut, its arms open to the edge
    const double radius = smaller() / 2;
    // A layer of its own, so that clearing cuts the disc and not what lies behind it; popping it
    // also brings back the earlier line width.
    cairo_push_group(cairo());
    cairo_arc(cairo(), width() / 2, height() / 2, radius, 0, FULL_TURN);
    cairo_fill(cairo());
    cairo_set_operator(cairo(), CAIRO_OPERATOR_CLEAR);
    cairo_translate(cairo(), width() / 2, height() / 2);
    cairo_scale(cairo(), radius, radius);
    cairo_set_line_width(cairo(), 0.2);
    // The strokes overshoot the radius of 1 so that the cuts open through the disc's rim.
    cairo_move_to(cairo(), -0.3, -1.1);
    cairo_line_to(cairo(), -0.3, 1.1);
    cairo_move_to(cairo(), 0.95, -0.95);
    cairo_line_to(cairo(), -0.02, 0.02);
    cairo_line_to(cairo(), 0.95, 0.95);
    cairo_stroke(cairo());
    cairo_identity_matrix(cairo());
    cairo_set_operator(cairo(), CAIRO_OPERATOR_OVER);
    cairo_pop_group_to_source(cairo());
    cairo_paint(cairo());
  }
  void photo(const Part& part) {  // light from above on large tilted tiles
    const Colour& base = part.colour;
    const Pattern light(cairo_pattern_create_linear(0, 0, width() * 0.3, height()));
    const auto stop = [&](double at, double by) {
      cairo_pattern_add_color_stop_rgb(light.get(), at, base.r * by, base.g * by, base.b * by);
    };
    stop(0, 1.22);
    stop(1, 0.72);
    cairo_set_source(cairo(), light.get());
    cairo_paint(cairo());
    // Seeded from the colour, so one colour gets the same arrangement each time.
    std::mt19937 random(static_cast<unsigned>(base.r * 255) * 31 + static_cast<unsigned>(base.g * 255) * 7 +
                        static_cast<unsigned>(base.b * 255));
    const auto between = [&](double low, double high) { return low + (high - low) * (random() / 4294967296.0); };
    const double long_ = std::max(width(), height());
    for (int i = 0; i < 34; ++i) {
      const double side = long_ * between(0.05, 0.24);
      cairo_save(cairo());
      cairo_translate(cairo(), between(-0.05, 1.05) * width(), between(-0.05, 1.05) * height());
      cairo_rotate(cairo(), -0.26);
      // Every third tile darkens and the others lighten, by 1.2 to 4 percent.
      const double shade = i % 3 == 0 ? 0 : 1;
      cairo_set_source_rgba(cairo(), shade, shade, shade, between(0.012, 0.04));
      cairo_rectangle(cairo(), -side / 2, -side / 2, side, side);
      cairo_fill(cairo());
      cairo_restore(cairo());
    }
  }

  using Method = void (Brush::*)(const Part&);
  using Methods = std::array<std::pair<std::string_view, Method>, 17>;
  static const Methods METHODS;

  Bitmap& _target;
  // Declared in the order they are built: the context needs the surface, and the surface the
  // bitmap.
  Surface _surface;
  Cairo _cairo;
  double _unit;
  const PartFonts& _fonts;
  std::string_view _ground;  // what the part stands on
  double _rim = 0;           // how thick the ring is that comes next
  double _iconSize = 0;
};

// The count is part of the array's type, so a new kind needs a higher one as well as an entry
// here; a place left unfilled would hold a null method.
const Brush::Methods Brush::METHODS = {{
    {"icon", &Brush::icon},
    {"fill", &Brush::fill},
    {"stroke", &Brush::stroke},
    {"circle", &Brush::circle},
    {"ring", &Brush::ring},
    {"arc", &Brush::arc},
    {"triangle", &Brush::triangle},
    {"gradient", &Brush::gradient},
    {"mask", &Brush::mask},
    {"shadow", &Brush::shadow},
    {"spot", &Brush::spot},
    {"band", &Brush::band},
    {"vignette", &Brush::vignette},
    {"rays", &Brush::rays},
    {"text", &Brush::text},
    {"logo", &Brush::logo},
    {"photo", &Brush::photo},
}};

}  // namespace

double Part::number(std::size_t index) const { return toNumber<double>(word(index)).value_or(0); }

PartFonts::PartFonts() : icons(ICON_FONT), letters(fontFile("Montserrat_700Bold.ttf")) {}

void drawParts(std::span<const Part> parts, double unit, const PartFonts& fonts, Bitmap& target) {
  // One brush for all, because the last icon's size carries over to the text on it.
  Brush brush(target, unit, fonts);
  for (std::size_t i = 0; i < parts.size(); ++i) brush.draw(parts, i);
}

}  // namespace drawing
