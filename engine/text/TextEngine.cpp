/*
 * Lays out the texts of objects and answers where things stand in them: extents, line corners,
 * carets, selections and the offset under a point. A request passes through shaping, line breaking
 * and cutting into a `TextBlock`, whose lengths are scaled by the text size; shaped texts and
 * blocks are cached separately, so one shaped text serves every size. `blockOf` also keeps the
 * last block with its object, and `attributeChanged` has to drop it when an attribute it depends
 * on changes. `cornerOf` adds padding, alignment and scrolling, and the caret and selection
 * methods build on it.
 */
#include "engine/text/TextEngine.h"

#include <algorithm>
#include <cmath>
#include <span>

#include "base/Utf8.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/Editing.h"
#include "engine/input/Input.h"
#include "engine/layout/Layouter.h"
#include "engine/layout/Padding.h"
#include "engine/text/Boundaries.h"
#include "engine/text/Lines.h"
#include "engine/text/TextCache.h"

namespace engine {

namespace {

// Lengths from here on count as no limit; sizes and the number of lines are held to it too.
constexpr double UNLIMITED = 10000;
constexpr std::string_view CUT_SIGN = "...";

// In lines: capitals stand in the middle, and what hangs below the baseline just fits in.
constexpr double EM = 0.9;
constexpr double CAPITALS = 0.7 * EM;
// A line of 20 has its baseline at 16.3, and capitals of 12.6 leave 3.7 above and below.
constexpr double ASCENT = 0.5 + CAPITALS / 2;

double wholeSize(double size) { return std::floor(std::clamp(size, 0.0, UNLIMITED)); }
// In a request 0 stands for no limit, which is what `linesOf` expects as well.
double roomOf(double length) { return length > 0 && length < UNLIMITED ? length : 0; }

// What a text object shows, before it is broken and cut.
struct Shown {
  std::string_view text;
  bool isMasked = false;
};

Shown contentOf(const Object& object) {
  const std::string& text = object.peek(Text);
  if (object.kind() != Kind::TextBox) return {text};
  if (text.empty()) return {object.peek(PlaceholderText)};
  return {text, object.get(TextInputType) == TextInput::Password};
}

TextRequest requestOf(const Object& object) {
  const Shown content = contentOf(object);
  return {.text = content.text,
          .face = object.get(Font),
          .size = object.get(TextSize),
          .wrap = object.get(TextWrap),
          .isMasked = content.isMasked};
}

struct TextPart : ObjectPart {
  // Good for as long as `room` and `forms` match; changes of the text's attributes reset it.
  std::shared_ptr<const TextBlock> block;
  Vector2 room;  // that it was made for
  HanForms forms = HanForms::Simplified;
  Vector2 scrolled;  // of a text box that is too small for its text
};

TextPart& partOf(const Object& object) {  // what is kept with an object is no part of its value
  auto& part = const_cast<Object&>(object).textPart;
  if (!part) part = std::make_unique<TextPart>();
  return static_cast<TextPart&>(*part);
}

bool isEmpty(const Object& box) { return box.peek(Text).empty(); }

constexpr double CARET_ROOM = 2;  // it stands behind the last letter

// Where it has to go so that a length of the content is in sight.
double scrolledTo(double scrolled, double room, double from, double to, double content) {
  // With a room of 100 and a content of 150, a caret from 130 to 132 moves a scroll of 0 to 32. If
  // it then goes back to 60, the scroll stays, since the caret is still in sight. The inner
  // maximum keeps the bounds in order when the length exceeds the room.
  return std::clamp(std::clamp(scrolled, to - room, std::max(from, to - room)), 0.0, std::max(content - room, 0.0));
}

}  // namespace

struct TextEngine::State {
  explicit State(Engine& owner) : engine(owner) {}

  Engine& engine;
  Fonts fonts;
  TextCache<ShapedText> shaped;
  TextCache<TextBlock> blocks;

  HanForms forms() const { return hanFormsOf(engine.host().locale.current.get()); }

  std::shared_ptr<const ShapedText> shape(std::string_view text, const FontFace& face, bool isMasked) {
    static const FontFace DOTS{.weight = FontWeight::Black};  // large enough to be counted
    const ShapeStyle style{Fonts::find(isMasked ? DOTS : face), forms(), isMasked};
    // The size is no part of the key because everything shaped is in ems. All masked texts use one
    // font, so the requested face does not matter for them.
    return shaped.get(text, {static_cast<double>(style.font), static_cast<double>(style.forms), isMasked ? 1.0 : 0.0},
                      [&] { return engine::shape(text, style, fonts); });
  }

  TextBlock layOut(const TextRequest& request) {
    const double size = wholeSize(request.size);
    TextBlock block{.size = size, .em = size * EM, .ascent = size * ASCENT};
    // A width of 90 at size 20 makes 5 ems of 18. A size of 0 would divide by zero and gets no
    // limit instead.
    const double room = block.em > 0 ? roomOf(request.width) / block.em : 0;
    const std::shared_ptr<const ShapedText> text = shape(request.text, request.face, request.isMasked);
    std::vector<Line> lines = linesOf(request.text, *text, request.wrap ? room : 0, request.isMasked);
    block.breaksWord = std::ranges::any_of(lines, &Line::breaksWord);

    std::shared_ptr<const ShapedText> sign;
    double signWidth = 0;
    if (request.ellipsis && size > 0) {
      sign = shape(CUT_SIGN, request.face, false);
      // A height of 50 holds two lines of 20; one line stays even if the height is less than that.
      const double count = request.height > 0 ? std::max(1.0, std::floor(request.height / size + ROUNDING)) : UNLIMITED;
      signWidth = linesOf(CUT_SIGN, *sign, 0, false).front().width;
      block.isCut = cutLines(lines, *text, static_cast<std::size_t>(count), room, signWidth);
    }

    for (const Line& line : lines) {
      const auto& clusters = text->clusters;
      TextLine& made = block.lines.emplace_back();
      // An empty line begins and ends at the line break that follows it, or at the end of the
      // text.
      made.begin = line.begin < clusters.size() ? clusters[line.begin].begin : request.text.size();
      made.end = line.end > line.begin ? clusters[line.end - 1].end : made.begin;
      made.width = line.width * block.em;
      if (block.isCut && &line == &lines.back()) {
        const auto isTurned = [](const Cluster& cluster) { return cluster.level > 0; };
        const std::span shown = std::span(clusters).subspan(line.begin, line.end - line.begin);
        // The sign goes where reading ends. If it comes first, the text starts behind it;
        // otherwise, and in a line with nothing left, it follows at the line's width.
        const bool isSignFirst =
            !shown.empty() && std::ranges::all_of(shown, isTurned);  // such a text ends on the left
        const Line signLine{0, sign->clusters.size(), signWidth};
        addGlyphs(made, *sign, signLine, isSignFirst ? 0 : line.width, block.em);
        addGlyphs(made, *text, line, isSignFirst ? signWidth : 0, block.em);
        made.width = (line.width + signWidth) * block.em;
      } else {
        addGlyphs(made, *text, line, 0, block.em);
      }
      block.extent.x = std::max(block.extent.x, made.width);
    }
    block.extent.y = static_cast<double>(lines.size()) * size;
    return block;
  }

  static void addGlyphs(TextLine& made, const ShapedText& text, const Line& line, double pen, double em) {
    for (const std::size_t i : shownOrder(text, line)) {
      const Cluster& cluster = text.clusters[i];
      for (std::size_t k = 0; k < cluster.glyphCount; ++k) {
        Glyph glyph = text.glyphs[cluster.firstGlyph + k];
        glyph.x = (pen + glyph.x) * em;
        glyph.y *= em;
        made.glyphs.push_back(glyph);
      }
      pen += cluster.width;
    }
  }

  // The largest whole size at which the text fits, each word as a whole.
  double fittedSize(const Object& object, TextRequest request, Vector2 room) {
    const double least = std::max(1.0, wholeSize(object.get(MinTextSize)));
    double fitting = least;
    // One more than the largest size, so that this one can still win: for 10 to 20 the search runs
    // between 10 and 21 and tries 15 first. The least size is returned untested, even if the text
    // does not fit.
    double tooLarge = std::max(least, wholeSize(object.get(MaxTextSize))) + 1;
    while (tooLarge - fitting > 1) {
      request.size = std::floor((fitting + tooLarge) / 2);
      // Goes past the cache of blocks, so the sizes tried do not crowd it.
      const TextBlock block = layOut(request);
      (!block.breaksWord && isInside(block.extent, room, request.size) ? fitting : tooLarge) = request.size;
    }
    return fitting;
  }

  // A cluster of a text box's line, and where it begins and ends for who reads on: from right to left, its end lies
  // left of its beginning.
  struct ShownCluster {
    std::size_t begin, end;  // its bytes
    double from, to;         // from the line's start
  };
  std::vector<ShownCluster> clustersOf(const Object& box, const TextBlock& block, const TextLine& line) {
    const Shown content = contentOf(box);
    const std::shared_ptr<const ShapedText> text = shape(content.text, box.get(Font), content.isMasked);
    // A block keeps only byte offsets, so the clusters are found again by where they begin, which
    // rises along the text.
    const auto indexOf = [&](std::size_t offset) {
      return static_cast<std::size_t>(std::ranges::lower_bound(text->clusters, offset, {}, &Cluster::begin) -
                                      text->clusters.begin());
    };
    std::vector<ShownCluster> shown;
    double x = 0;
    // The width goes back to ems so that `shownOrder` leaves the same blanks hanging as it did for
    // the glyphs.
    for (const std::size_t i : shownOrder(*text, {indexOf(line.begin), indexOf(line.end), line.width / block.em})) {
      const Cluster& cluster = text->clusters[i];
      const double next = x + cluster.width * block.em;
      const bool isTurned = cluster.level % 2 != 0;
      shown.push_back({cluster.begin, cluster.end, isTurned ? next : x, isTurned ? x : next});
      x = next;
    }
    return shown;
  }

  struct CaretPlace {
    std::size_t line = 0;
    double x = 0;  // from the line's start
  };
  // An offset at which a line wraps belongs to the next line, as it does in `offsetAt`.
  CaretPlace placeOf(const Object& box, const TextBlock& block, std::size_t offset) {
    CaretPlace place;
    if (isEmpty(box)) return place;  // it may show a hint
    while (place.line + 1 < block.lines.size() && block.lines[place.line + 1].begin <= offset) ++place.line;
    std::size_t nearest = 0;  // the end of the last cluster before it
    for (const ShownCluster& cluster : clustersOf(box, block, block.lines[place.line])) {
      // A cluster that begins at the offset decides the place. At the end of a line none does, and
      // the nearest cluster that ends there or before counts: in "ab", offset 2 gets the right
      // side of the b.
      if (cluster.begin == offset) {
        place.x = cluster.from;
        break;
      }
      if (cluster.end > offset || cluster.end < nearest) continue;
      nearest = cluster.end;
      place.x = cluster.to;
    }
    return place;
  }

  // A text box that is edited moves its text so that the caret stays in sight; any other one shows the beginning.
  Vector2 scrolled(const Object& box, const TextBlock& block, Vector2 room, Axis axes) {
    Vector2& scrolled = partOf(box).scrolled;
    // The reset is stored, so a box that gets the focus again does not start from its old place.
    if (engine.input().focusedBox().get() != &box) return scrolled = {};
    const CaretPlace caret = placeOf(box, block, engine.input().editing().caret());
    // Measured from the left edge of the whole content, within which a shorter line may be aligned
    // to the middle or the right.
    const double left = aligned(box.get(TextXAlignment), block.extent.x - block.lines[caret.line].width) + caret.x;
    const double top = static_cast<double>(caret.line) * block.size;
    // The caret's own room is added to the content, or it could not be shown behind the last
    // letter of the widest line.
    scrolled = onAxes(axes,
                      {scrolledTo(scrolled.x, room.x, left, left + CARET_ROOM, block.extent.x + CARET_ROOM),
                       scrolledTo(scrolled.y, room.y, top, top + block.size, block.extent.y)},
                      {});
    return scrolled;
  }

  static bool isInside(Vector2 extent, Vector2 room, double size) {
    const double rounding = ROUNDING * std::max(1.0, size);
    return extent.x <= room.x + rounding && extent.y <= room.y + rounding;
  }
};

TextEngine::TextEngine(Engine& engine) : _state(std::make_unique<State>(engine)) {}
TextEngine::~TextEngine() = default;

Vector2 TextEngine::measure(std::string_view text, const FontFace& face, double size, double width) {
  return layOut({.text = text, .face = face, .size = size, .width = width})->extent;
}

std::shared_ptr<const TextBlock> TextEngine::layOut(const TextRequest& request) {
  // What `State::layOut` depends on goes into the key in the form it is used in, so sizes 12.2 and
  // 12.9 share one block. The height matters only with an ellipsis. The flags count 1, 2 and 4,
  // which keeps their combinations apart.
  return _state->blocks.get(request.text,
                            {static_cast<double>(Fonts::find(request.face)), static_cast<double>(_state->forms()),
                             wholeSize(request.size), roomOf(request.width), request.ellipsis ? request.height : 0,
                             static_cast<double>(request.wrap + 2 * request.ellipsis + 4 * request.isMasked)},
                            [&] { return _state->layOut(request); });
}

std::shared_ptr<const TextBlock> TextEngine::blockOf(const Object& object) {
  TextPart& kept = partOf(object);
  const Vector2 room = Padding(object).inside(object.placement.size);
  const HanForms forms = _state->forms();
  // Room and language can change without a text attribute changing, so they are compared here.
  if (kept.block && kept.room == room && kept.forms == forms) return kept.block;

  TextRequest request = requestOf(object);
  request.width = room.x;
  // Comes before the ellipsis is set, because a text that was cut would seem to fit at too large a
  // size.
  if (object.get(FitText)) request.size = _state->fittedSize(object, request, room);
  if (object.get(TextEllipsis)) {
    constexpr double HARDLY_ANY = 1e-3;  // none would be no limit
    request.ellipsis = true;
    request.width = std::max(room.x, HARDLY_ANY);
    request.height = std::max(room.y, HARDLY_ANY);
  }
  kept.room = room;
  kept.forms = forms;
  kept.block = layOut(request);
  return kept.block;
}

Vector2 TextEngine::fittingSize(const Object& object, double maxWidth) {
  TextRequest request = requestOf(object);
  request.width = maxWidth;
  return layOut(request)->extent;
}

Value TextEngine::read(const Object& object, AttributeId id) {
  if (!isText(object.kind())) return initialValue(id, object.kind());
  // The block is made for the object's placement, which has to be up to date first.
  _state->engine.layouter().update(object);
  const std::shared_ptr<const TextBlock> block = blockOf(object);
  if (id == AttributeId::TextExtent) return block->extent;
  if (id == AttributeId::TextFitsBox) {
    return State::isInside(block->extent, Padding(object).inside(object.placement.size), block->size);
  }
  const Shown content = contentOf(object);
  const std::string_view text = content.text.substr(0, block->isCut ? block->lines.back().end : content.text.size());
  std::string shown;
  if (content.isMasked) {
    // One dot per grapheme cluster, as in shaping, so the count matches what is drawn.
    for (std::size_t i = clusterEnds(text).size(); i > 0; --i) shown += "•";
  } else {
    shown = validUtf8(text);
  }
  if (block->isCut) shown += CUT_SIGN;
  return shown;
}

void TextEngine::attributeChanged(Object& object, AttributeId id) {
  switch (id) {
    case AttributeId::Text:
    case AttributeId::Font:
    case AttributeId::TextSize:
    case AttributeId::TextWrap:
    case AttributeId::TextEllipsis:
    case AttributeId::FitText:
    case AttributeId::MinTextSize:
    case AttributeId::MaxTextSize:
    case AttributeId::PlaceholderText:
    case AttributeId::TextInputType:
    case AttributeId::PaddingLeft:
    case AttributeId::PaddingTop:
    case AttributeId::PaddingRight:
    case AttributeId::PaddingBottom:
      // `partOf` would create the part, so it is asked only where one exists. The layouter hears
      // of the change in either case.
      if (object.textPart) partOf(object).block.reset();
      return _state->engine.layouter().textChanged(object);
    default: return;
  }
}

// `line` may be one past the last: its width is then 0, which `caretAt` uses for an empty box.
Vector2 TextEngine::cornerOf(const Object& object, const TextBlock& block, std::size_t line) const {
  const Padding padding(object);
  const Vector2 size = object.placement.size;
  const double width = line < block.lines.size() ? block.lines[line].width : 0;
  Vector2 room = padding.inside(size);
  Vector2 corner = padding.corner(size);
  if (const Axis axes = scrolledAxes(object, block); axes != Axis::None) {
    corner = corner - _state->scrolled(object, block, room, axes);
    // Along a scrolled axis the content is larger than the box, so lines are aligned within the
    // content; otherwise a centred line would start left of where scrolling can reach.
    room = onAxes(axes, block.extent, room);
  }
  return corner +
         Vector2{aligned(object.get(TextXAlignment), room.x - width),
                 aligned(object.get(TextYAlignment), room.y - block.extent.y) + static_cast<double>(line) * block.size};
}

Axis TextEngine::scrolledAxes(const Object& object, const TextBlock& block) const {
  if (object.kind() != Kind::TextBox) return Axis::None;
  const Vector2 room = Padding(object).inside(object.placement.size);
  const bool isTooWide = block.extent.x > room.x + ROUNDING * block.size;
  const bool isTooHigh = object.get(ManyLines) && block.extent.y > room.y + ROUNDING * block.size;
  return static_cast<Axis>((isTooWide ? static_cast<int>(Axis::X) : 0) | (isTooHigh ? static_cast<int>(Axis::Y) : 0));
}

Rect TextEngine::caretAt(const Object& box, std::size_t offset) {
  const std::shared_ptr<const TextBlock> block = blockOf(box);
  const State::CaretPlace place = _state->placeOf(box, *block, offset);
  Vector2 top = cornerOf(box, *block, place.line);
  // The block of an empty box may hold a hint, and its first line is as wide as that. A line
  // without width puts the caret where typing begins.
  if (isEmpty(box)) top.x = cornerOf(box, *block, block->lines.size()).x;
  top.x += place.x;
  return {top, top + Vector2{0, block->size}};
}

std::size_t TextEngine::offsetAt(const Object& box, Vector2 point) {
  if (isEmpty(box)) return 0;
  const std::shared_ptr<const TextBlock> block = blockOf(box);
  std::size_t number = 0;
  while (number + 1 < block->lines.size() && cornerOf(box, *block, number + 1).y <= point.y) ++number;
  const TextLine& line = block->lines[number];
  // The end of a line that goes on below is the beginning of the next one.
  const bool isBroken = number + 1 < block->lines.size() && block->lines[number + 1].begin == line.end;
  const double x = point.x - cornerOf(box, *block, number).x;
  std::size_t offset = line.begin;
  double least = HUGE_VAL;
  const auto offer = [&](std::size_t place, double at) {
    // With "aaa bbb" broken before the first b, offset 4 belongs to the second line, so a point
    // far to the right in the first one gives 3, before the blank.
    if (std::abs(at - x) >= least || (isBroken && place == line.end)) return;
    least = std::abs(at - x);
    offset = place;
  };
  for (const State::ShownCluster& cluster : _state->clustersOf(box, *block, line)) {
    offer(cluster.begin, cluster.from);
    offer(cluster.end, cluster.to);
  }
  return offset;
}

std::vector<Rect> TextEngine::placesOf(const Object& box, std::size_t begin, std::size_t end) {
  std::vector<Rect> places;
  if (isEmpty(box)) return places;
  const std::shared_ptr<const TextBlock> block = blockOf(box);
  for (std::size_t i = 0; i < block->lines.size(); ++i) {
    const TextLine& line = block->lines[i];
    if (line.end < begin || line.begin >= end) continue;
    const Vector2 corner = cornerOf(box, *block, i);
    // Rectangles from here on belong to this line, so joining neighbours does not widen one of the
    // line above.
    const std::size_t first = places.size();
    for (const State::ShownCluster& cluster : _state->clustersOf(box, *block, line)) {
      // A cluster is marked as a whole or not at all.
      if (cluster.begin < begin || cluster.end > end) continue;
      const auto [left, right] = std::minmax(corner.x + cluster.from, corner.x + cluster.to);
      if (places.size() > first && places.back().max.x >= left - ROUNDING) {
        places.back().max.x = right;
      } else {
        places.push_back({{left, corner.y}, {right, corner.y + block->size}});
      }
    }
  }
  return places;
}

std::string TextEngine::fontFile(int font) const { return Fonts::file(font); }

Vector2 measure(std::string_view text, const FontFace& face, double size, double width) {
  return current().text().measure(text, face, size, width);
}

}  // namespace engine
