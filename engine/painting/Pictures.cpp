#include "engine/painting/Pictures.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>
#include <unordered_map>

#include "base/Folders.h"
#include "drawing/Cairo.h"
#include "drawing/Drawings.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/Tasks.h"
#include "engine/painting/Painter.h"
#include "engine/web/Web.h"

namespace engine {

using drawing::Bitmap;

namespace {

constexpr std::string_view SHEETS = "kvrasset://textures/ui/ImageSet/";
constexpr std::size_t MOST_PIXELS_KEPT = 48 << 20;  // of pictures at their size in use
constexpr std::uint64_t FRAMES_KEPT = 120;          // after the last use, once there are too many
constexpr int LARGEST = 8192;                       // side of a picture in use

struct Source {
  enum class Kind { Missing, Coming, Drawn, Bytes, Unknown };
  Kind kind = Kind::Missing;
  std::string bytes;                     // of a PNG
  std::shared_ptr<const Bitmap> bitmap;  // once decoded
  std::vector<ObjectRef> waiting;
};

struct HashUse {
  std::size_t operator()(const PictureUse& use) const {
    std::size_t hash = std::hash<std::string>()(use.address);
    const auto add = [&](double value) { hash = (hash ^ std::hash<double>()(value)) * 0x9E3779B97F4A7C15U; };
    for (const double value : {use.offset.x, use.offset.y, use.part.x, use.part.y, use.unit}) add(value);
    add(use.width * 65536.0 + use.height);
    return hash;
  }
};

struct LoadState : ObjectPart {
  bool isLoaded = false;
};

// One side of a picture is cut into three: where each begins and ends in the source and in the target.
struct Cut {
  double from, fromEnd, to, toEnd;
};
std::array<Cut, 3> cutSide(double sourceLength, double targetLength, double first, double second, double unit) {
  double head = first * unit;
  double tail = (sourceLength - second) * unit;
  if (const double both = head + tail; both > targetLength) {
    head *= targetLength / both;
    tail = targetLength - head;
  }
  head = std::round(head);
  tail = targetLength - std::round(tail);
  // Where nothing is left for the middle, the line before it is stretched.
  return {{{0, first, 0, head},
           {std::min(first, second - 1), second, head, tail},
           {second, sourceLength, tail, targetLength}}};
}

Bitmap copy(const Bitmap& source, int left, int top, int width, int height) {
  Bitmap part(width, height);
  for (int y = std::max(0, -top); y < std::min(height, source.height - top); ++y) {
    const int from = std::max(0, -left);
    const int to = std::min(width, source.width - left);
    if (from < to) std::copy_n(source.row(top + y) + left + from, to - from, part.row(y) + from);
  }
  return part;
}

// Fills `target` of the one with `source` of the other.
void stretch(const Bitmap& source, const Rect& from, Bitmap& target, const Rect& to) {
  const Vector2 wanted = to.size();
  const Vector2 given = from.size();
  if (wanted.x <= 0 || wanted.y <= 0 || given.x <= 0 || given.y <= 0) return;
  // Only the part itself is sampled, so nothing of its neighbours shows at the edges.
  const int left = static_cast<int>(std::floor(from.min.x));
  const int top = static_cast<int>(std::floor(from.min.y));
  const Bitmap part = copy(source, left, top, std::max(1, static_cast<int>(std::ceil(from.max.x)) - left),
                           std::max(1, static_cast<int>(std::ceil(from.max.y)) - top));
  const drawing::Surface partSurface = surfaceOf(part);
  const drawing::Surface surface = surfaceOf(target);
  const drawing::Cairo cairo = cairoOn(surface);
  cairo_rectangle(cairo.get(), to.min.x, to.min.y, wanted.x, wanted.y);
  cairo_clip(cairo.get());
  cairo_translate(cairo.get(), to.min.x, to.min.y);
  cairo_scale(cairo.get(), wanted.x / given.x, wanted.y / given.y);
  cairo_set_source_surface(cairo.get(), partSurface.get(), left - from.min.x, top - from.min.y);
  cairo_pattern_set_extend(cairo_get_source(cairo.get()), CAIRO_EXTEND_PAD);
  cairo_pattern_set_filter(cairo_get_source(cairo.get()), wanted == given ? CAIRO_FILTER_NEAREST : CAIRO_FILTER_GOOD);
  cairo_set_operator(cairo.get(), CAIRO_OPERATOR_SOURCE);
  cairo_paint(cairo.get());
}

void mirror(Bitmap& bitmap, bool isAcross, bool isUpsideDown) {
  for (int y = 0; isAcross && y < bitmap.height; ++y) std::reverse(bitmap.row(y), bitmap.row(y) + bitmap.width);
  for (int y = 0; isUpsideDown && y < bitmap.height / 2; ++y) {
    std::swap_ranges(bitmap.row(y), bitmap.row(y) + bitmap.width, bitmap.row(bitmap.height - 1 - y));
  }
}

// The largest part in the middle that has the target's shape.
Rect cropTo(const Rect& part, double width, double height) {
  const Vector2 size = part.size();
  const double scale = std::max(width / size.x, height / size.y);
  const Vector2 cut = (size - Vector2{width / scale, height / scale}) * 0.5;
  return {part.min + cut, part.max - cut};
}

}  // namespace

struct Pictures::State {
  explicit State(Engine& owner) : engine(owner) {}

  Engine& engine;
  std::unique_ptr<drawing::Drawings> drawings;
  std::unordered_map<std::string, Source> sources;

  struct Made {
    std::shared_ptr<const Picture> picture;
    std::uint64_t lastUse = 0;
  };
  std::unordered_map<PictureUse, Made, HashUse> made;
  std::size_t pixels = 0;
  std::uint64_t frame = 0;
  std::vector<std::pair<ObjectRef, std::string>> ready;  // an object and its picture: told in a later frame

  drawing::Drawings& table() {
    if (!drawings) drawings = std::make_unique<drawing::Drawings>();
    return *drawings;
  }

  Source& sourceOf(const std::string& address) {
    const auto [found, isNew] = sources.try_emplace(address);
    if (isNew) found->second.kind = kindOf(address, found->second);
    return found->second;
  }
  Source::Kind kindOf(const std::string& address, Source& source) {
    if (table().find(address)) return Source::Kind::Drawn;
    if (address.starts_with(SHEETS) && address.find("..") == std::string::npos) {
      const std::string file = builtFile("ImageSet/" + address.substr(SHEETS.size()));
      if (!std::filesystem::is_regular_file(file)) return Source::Kind::Unknown;
      source.bytes = readFile(file);
      return Source::Kind::Bytes;
    }
    return engine.host().content.webAddress(address).empty() ? Source::Kind::Unknown : Source::Kind::Missing;
  }

  void tellLater(const Object& object, const std::string& address) {
    ready.emplace_back(object.ref(), address);
    if (ready.size() > 1) return;
    engine.arrive(engine.ask(), [this] {
      for (const auto& [loaded, what] : std::exchange(ready, {})) tellLoaded(loaded, what);
    });
  }
  static void tellLoaded(const ObjectRef& object, const std::string& address) {  // unless it shows another one by now
    if (object && object->peek(Image) == address) setLoaded(*object, true);
  }
  static void setLoaded(Object& object, bool isLoaded) {
    if (!object.imagePart) object.imagePart = std::make_unique<LoadState>();
    if (std::exchange(static_cast<LoadState&>(*object.imagePart).isLoaded, isLoaded) != isLoaded) {
      object.fire(changed(IsLoaded));
    }
  }

  const Bitmap* bitmapOf(Source& source) {
    if (!source.bitmap) {
      auto bitmap = drawing::decodePng(source.bytes);
      source.bitmap = std::make_shared<const Bitmap>(bitmap ? std::move(*bitmap) : Bitmap());
    }
    return source.bitmap->width > 0 ? source.bitmap.get() : nullptr;
  }

  Bitmap make(const PictureUse& use, Source& source) {
    if (source.kind == Source::Kind::Unknown) {  // a plain box
      Bitmap box(use.width, use.height);
      std::fill(box.pixels.begin(), box.pixels.end(), 0xFFC4C4C4);
      return box;
    }
    const bool isDrawn = source.kind == Source::Kind::Drawn;
    const Bitmap* const given = isDrawn ? nullptr : bitmapOf(source);
    if (!isDrawn && !given) return {};
    const Vector2 size = isDrawn ? naturalSize(use.address) : Vector2{double(given->width), double(given->height)};
    const Vector2 partSize{std::abs(use.part.x), std::abs(use.part.y)};
    const Rect part = partSize.x > 0 && partSize.y > 0 ? Rect(use.offset, use.offset + partSize) : Rect({}, size);
    if (use.fit == PictureFit::Slice && use.slice.size().x >= 0 && use.slice.max != Vector2()) {
      return makeSliced(use, part, given);
    }
    const Rect wanted = use.fit == PictureFit::Crop ? cropTo(part, use.width, use.height) : part;
    Bitmap result(use.width, use.height);
    if (isDrawn) {  // the whole, so large that the wanted part has the wanted size
      const Vector2 scale{use.width / wanted.size().x, use.height / wanted.size().y};
      const int width = std::clamp(static_cast<int>(std::lround(size.x * scale.x)), 1, LARGEST);
      const int height = std::clamp(static_cast<int>(std::lround(size.y * scale.y)), 1, LARGEST);
      Bitmap whole = table().draw(use.address, width, height);
      if (width == use.width && height == use.height) return whole;
      return copy(whole, static_cast<int>(std::lround(wanted.min.x * scale.x)),
                  static_cast<int>(std::lround(wanted.min.y * scale.y)), use.width, use.height);
    }
    stretch(*given, wanted, result, {0, 0, double(use.width), double(use.height)});
    return result;
  }

  Bitmap makeSliced(const PictureUse& use, Rect part, const Bitmap* given) {
    Rect slice = use.slice;
    double unit = use.unit;
    Bitmap drawn;
    if (!given) {  // its corners are drawn at the size that they will have, and cut out at whole pixels to stay sharp
      const Vector2 natural = naturalSize(use.address);
      drawn = table().draw(use.address, std::max(1, static_cast<int>(std::ceil(natural.x * unit))),
                           std::max(1, static_cast<int>(std::ceil(natural.y * unit))), unit);
      given = &drawn;
      const auto pixels = [unit](Vector2 length) {
        return Vector2{std::round(length.x * unit), std::round(length.y * unit)};
      };
      const Rect cut(pixels(part.min), Vector2{double(drawn.width), double(drawn.height)} - pixels(natural - part.max));
      slice = Rect(pixels(slice.min), cut.size() - pixels(part.size() - slice.max));
      part = cut;
      unit = 1;
    }
    Bitmap result(use.width, use.height);
    for (const Cut& down : cutSide(part.size().y, use.height, slice.min.y, slice.max.y, unit)) {
      for (const Cut& across : cutSide(part.size().x, use.width, slice.min.x, slice.max.x, unit)) {
        stretch(*given, {part.min + Vector2{across.from, down.from}, part.min + Vector2{across.fromEnd, down.fromEnd}},
                result, {across.to, down.to, across.toEnd, down.toEnd});
      }
    }
    return result;
  }

  Vector2 naturalSize(const std::string& address) {
    const auto* const size = table().find(address);
    return size ? Vector2{size->width, size->height} : Vector2();
  }
};

Pictures::Pictures(Engine& engine) : _state(std::make_unique<State>(engine)) {}
Pictures::~Pictures() = default;

void Pictures::imageChanged(Object& object) {
  const std::string& address = object.peek(Image);
  State::setLoaded(object, false);
  if (address.empty()) return;
  start(address);
  Source& source = _state->sourceOf(address);
  if (source.kind == Source::Kind::Coming) {
    source.waiting.push_back(object.ref());
  } else if (source.kind == Source::Kind::Drawn || source.kind == Source::Kind::Bytes) {
    _state->tellLater(object, address);
  }
}

void Pictures::start(const std::string& address) {
  Source& source = _state->sourceOf(address);
  if (source.kind != Source::Kind::Missing) return;
  source.kind = Source::Kind::Coming;
  static_cast<void>(load(address, _state->engine.host().content.webAddress(address)));
}

Promise<Done> Pictures::preload(std::string address) {
  start(address);
  do {
    co_await nextFrame();
  } while (_state->sourceOf(address).kind == Source::Kind::Coming);
  co_return Done{};
}

Promise<Done> Pictures::load(std::string address, std::string url) {
  std::string bytes;
  try {
    bytes = co_await _state->engine.web().getPicture(url);
  } catch (const Failure&) {  // a missing picture is no error; who wants it next asks again
  }
  Source& source = _state->sources[address];
  source.bytes = std::move(bytes);
  source.bitmap = nullptr;
  source.kind = _state->bitmapOf(source) ? Source::Kind::Bytes : Source::Kind::Missing;
  const std::vector<ObjectRef> waiting = std::exchange(source.waiting, {});
  if (source.kind == Source::Kind::Missing) co_return Done{};
  _state->engine.painter().invalidate();
  for (const ObjectRef& object : waiting) State::tellLoaded(object, address);
  co_return Done{};
}

bool Pictures::isLoaded(const Object& object) const {
  return object.imagePart && static_cast<const LoadState&>(*object.imagePart).isLoaded;
}

Vector2 Pictures::sizeOf(const std::string& address) {
  Source& source = _state->sourceOf(address);
  if (source.kind == Source::Kind::Drawn) return _state->naturalSize(address);
  if (source.kind != Source::Kind::Bytes) return {};
  const Bitmap* const bitmap = _state->bitmapOf(source);
  return bitmap ? Vector2{double(bitmap->width), double(bitmap->height)} : Vector2();
}

std::shared_ptr<const Picture> Pictures::get(PictureUse use) {
  State& state = *_state;
  if (use.width <= 0 || use.height <= 0 || use.width > LARGEST || use.height > LARGEST) return nullptr;
  if (const auto found = state.made.find(use); found != state.made.end()) {
    found->second.lastUse = state.frame;
    return found->second.picture;
  }
  Source& source = state.sourceOf(use.address);
  if (source.kind == Source::Kind::Missing || source.kind == Source::Kind::Coming) return nullptr;
  Picture picture{state.make(use, source)};
  if (picture.bitmap.width == 0) return nullptr;
  mirror(picture.bitmap, use.isMirroredX != (use.part.x < 0), use.isMirroredY != (use.part.y < 0));
  picture.isOpaque = std::ranges::all_of(picture.bitmap.pixels, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
  state.pixels += picture.bitmap.pixels.size();
  auto shared = std::make_shared<const Picture>(std::move(picture));
  state.made[std::move(use)] = {shared, state.frame};
  return shared;
}

void Pictures::forgetUnused() {
  State& state = *_state;
  ++state.frame;
  if (state.pixels < MOST_PIXELS_KEPT || state.frame % FRAMES_KEPT != 0) return;
  std::erase_if(state.made, [&](const auto& entry) {
    if (entry.second.lastUse + FRAMES_KEPT > state.frame) return false;
    state.pixels -= entry.second.picture->bitmap.pixels.size();
    return true;
  });
}

}  // namespace engine
