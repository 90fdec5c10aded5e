#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Attributes.h"

class Engine;

namespace engine {

struct Glyph {
  int font = 0;  // a number of TextEngine::fontFile
  unsigned id = 0;
  double x = 0, y = 0;  // of its origin, from the line's start and baseline
};

struct TextLine {
  std::size_t begin = 0, end = 0;  // its bytes of the text
  double width = 0;
  std::vector<Glyph> glyphs;
};

struct TextBlock {
  std::vector<TextLine> lines;
  double size = 0;    // of the text, in pixels; a line is this high
  double em = 0;      // the em square of its glyphs
  double ascent = 0;  // from a line's top to its baseline
  Vector2 extent;
  bool breaksWord = false;  // that is too wide for a line
  bool isCut = false;       // the last line ends with "...", which `end` leaves out
};

struct TextRequest {
  std::string_view text;
  FontFace face;
  double size = 14;
  double width = 0;   // 0 or less, or 10000 and more: no limit
  double height = 0;  // with `ellipsis`: only lines that fit, the last one ending with "..."; 0: no limit
  bool wrap = true;
  bool ellipsis = false;
  bool isMasked = false;  // a dot for each grapheme cluster
};

// Shapes, breaks and measures text. The same numbers everywhere, whatever the machine.
class TextEngine {
 public:
  explicit TextEngine(Engine& engine);
  ~TextEngine();

  Vector2 measure(std::string_view text, const FontFace& face, double size, double width = 0);
  std::shared_ptr<const TextBlock> layOut(const TextRequest& request);  // cached

  // Of a text object, from its attributes and placement.
  std::shared_ptr<const TextBlock> blockOf(const Object& object);
  Vector2 fittingSize(const Object& object, double maxWidth);  // for FitContent
  Value read(const Object& object, AttributeId id);            // TextExtent, TextFitsBox, ShownText
  void attributeChanged(Object& object, AttributeId id);

  // Places count from the box's own top left corner.
  Vector2 cornerOf(const Object& object, const TextBlock& block, std::size_t line) const;
  Axis scrolledAxes(const Object& object, const TextBlock& block) const;  // on which a text box cuts its text off
  Rect caretAt(const Object& box, std::size_t offset);     // without width; `offset` in bytes of the Text
  std::size_t offsetAt(const Object& box, Vector2 point);  // of the nearest place between two grapheme clusters
  std::vector<Rect> placesOf(const Object& box, std::size_t begin, std::size_t end);  // of a part of the Text

  std::string fontFile(int font) const;

 private:
  struct State;
  std::unique_ptr<State> _state;
};

Vector2 measure(std::string_view text, const FontFace& face, double size, double width = 0);

}  // namespace engine
