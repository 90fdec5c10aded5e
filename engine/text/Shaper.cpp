/*
 * Turns a text into glyphs with positions in ems, grouped by grapheme cluster. `shape` first
 * decodes the clusters and finds their direction levels, then gives each one a font and passes it
 * to `Runs`, which gathers neighbours that can be shaped together and writes glyphs and widths
 * back into the clusters when a run ends. The clusters are therefore all in place before the first
 * run starts, and their widths are complete only after the last `finish`.
 */
#include "engine/text/Shaper.h"

#include <unicode/uchar.h>

#include <memory>
#include <string>

#include "base/Utf8.h"
#include "engine/text/Boundaries.h"
#include "engine/text/Directions.h"

namespace engine {

namespace {

constexpr char32_t MASK = U'•';

bool isLineBreak(char32_t character) {
  return (character >= '\n' && character <= '\r') || character == 0x85 || character == 0x2028 || character == 0x2029;
}

struct CloseBuffer {
  void operator()(hb_buffer_t* buffer) const { hb_buffer_destroy(buffer); }
};

// Collects neighbouring clusters of one font, one script and one direction, and shapes them together.
class Runs {
 public:
  Runs(ShapedText& shaped, Fonts& fonts) : _shaped(shaped), _fonts(fonts), _buffer(hb_buffer_create()) {}

  void add(std::size_t cluster, std::u32string_view characters, int font) {
    const hb_script_t script = scriptOf(characters.front());
    const bool isOther = script != HB_SCRIPT_COMMON && _script != HB_SCRIPT_COMMON && script != _script;
    const std::uint8_t level = _shaped.clusters[cluster].level;
    // Ends the run before the three fields change, since `shape` reads them for what is already
    // collected. Characters of the common script, such as digits and spaces, join the run they
    // stand in.
    if (font != _font || level != _level || isOther) finish();
    _font = font;
    _level = level;
    if (script != HB_SCRIPT_COMMON) _script = script;
    for (const char32_t character : characters) {
      // HarfBuzz carries this number over to the glyphs, and `shape` uses it to find their cluster
      // again.
      hb_buffer_add(_buffer.get(), character, static_cast<unsigned>(cluster));
    }
  }

  void finish() {
    if (hb_buffer_get_length(_buffer.get()) > 0) shape();
    hb_buffer_reset(_buffer.get());
    _font = Fonts::NONE;
    _script = HB_SCRIPT_COMMON;
  }

  void addMissing(std::size_t cluster, int font) {  // the font's own sign for what it lacks
    // Shapes what came before, so that no run reaches across the gap.
    finish();
    add(font, 0, {}, hb_font_get_glyph_h_advance(_fonts.open(font), 0), _shaped.clusters[cluster]);
  }

 private:
  static hb_script_t scriptOf(char32_t character) {
    const hb_script_t script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
    return script == HB_SCRIPT_INHERITED || script == HB_SCRIPT_UNKNOWN ? HB_SCRIPT_COMMON : script;
  }

  void shape() {
    // A joined "fi" would leave no place for the caret. The machine's language must not matter either.
    static const hb_feature_t FEATURES[] = {{HB_TAG('l', 'i', 'g', 'a'), 0, 0, HB_FEATURE_GLOBAL_END},
                                            {HB_TAG('c', 'l', 'i', 'g'), 0, 0, HB_FEATURE_GLOBAL_END}};
    hb_buffer_t* const buffer = _buffer.get();
    // Adding characters one by one leaves the content type unset, and HarfBuzz needs it before it
    // shapes.
    hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
    hb_buffer_set_direction(buffer, _level % 2 == 0 ? HB_DIRECTION_LTR : HB_DIRECTION_RTL);
    hb_buffer_set_script(buffer, _script);
    hb_buffer_set_language(buffer, hb_language_from_string("en", -1));
    hb_shape(_fonts.open(_font), buffer, FEATURES, 2);

    unsigned count = 0;
    const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* const places = hb_buffer_get_glyph_positions(buffer, &count);
    for (unsigned i = 0; i < count; ++i) {
      add(_font, glyphs[i].codepoint, places[i], places[i].x_advance, _shaped.clusters[glyphs[i].cluster]);
    }
  }

  void add(int font, unsigned id, const hb_glyph_position_t& place, int advance, Cluster& cluster) {
    // Positions come in font units, so an advance of 600 in a face of 1000 units per em becomes
    // 0.6. The cluster's width so far serves as the pen, and y is turned round to count downwards.
    const double unit = 1.0 / hb_face_get_upem(hb_font_get_face(_fonts.open(font)));
    // Only the first index and a count are kept, so the glyphs of a cluster have to arrive one
    // after another.
    if (cluster.glyphCount++ == 0) cluster.firstGlyph = _shaped.glyphs.size();
    _shaped.glyphs.push_back({font, id, cluster.width + place.x_offset * unit, -place.y_offset * unit});
    cluster.width += advance * unit;
  }

  ShapedText& _shaped;
  Fonts& _fonts;
  std::unique_ptr<hb_buffer_t, CloseBuffer> _buffer;
  int _font = Fonts::NONE;
  std::uint8_t _level = 0;
  hb_script_t _script = HB_SCRIPT_COMMON;
};

}  // namespace

ShapedText shape(std::string_view text, const ShapeStyle& style, Fonts& fonts) {
  ShapedText shaped;
  std::vector<std::u32string> contents;  // of the clusters
  std::u32string firsts;
  std::size_t begin = 0;
  for (const std::size_t end : clusterEnds(text)) {
    std::u32string& characters = contents.emplace_back();
    for (std::size_t at = begin; at < end;) {
      const CodePoint point = decodeUtf8(text.substr(0, end), at);
      characters.push_back(point.value == '\t' ? U' ' : point.value);
      at += point.size;
    }
    // Replaced before anything is looked up in it, so a line break becomes a dot too, and neither
    // script nor direction shows.
    if (style.isMasked) characters = MASK;
    firsts += characters.front();
    shaped.clusters.push_back({.begin = begin, .end = end});
    begin = end;
  }

  const std::vector<std::uint8_t> levels = directionLevels(firsts);
  Runs runs(shaped, fonts);
  for (std::size_t i = 0; i < contents.size(); ++i) {
    Cluster& cluster = shaped.clusters[i];
    // `Runs::add` reads the level, so it has to be set first.
    cluster.level = levels[i];
    cluster.isBreak = isLineBreak(firsts[i]);
    cluster.isBlank = u_isUWhiteSpace(static_cast<UChar32>(firsts[i]));
    if (cluster.isBreak || u_charType(static_cast<UChar32>(firsts[i])) == U_CONTROL_CHAR) {  // has no sign
      runs.finish();
    } else if (const int font = fonts.covering(contents[i], style.font, style.forms); font != Fonts::NONE) {
      runs.add(i, contents[i], font);
    } else {
      runs.addMissing(i, style.font);
    }
  }
  runs.finish();
  return shaped;
}

}  // namespace engine
