#include "engine/painting/Pictures.h"

#include <algorithm>
#include <cmath>

namespace engine {

namespace {

constexpr double MOST_AT_ONCE = 300'000;  // pixels of drawings in a frame; more of them come from the background
constexpr double TOO_BLURRED = 1.5;       // when stretched by this much

Shared<Picture> plainBox() {  // for an address that means nothing
  Picture box{drawing::Bitmap(1, 1), true, Rect(0, 0, 1, 1)};
  box.bitmap.pixels = {0xFFC4C4C4};
  return share(std::move(box));
}

std::size_t bytesOf(const Shared<Picture>& picture) { return picture ? picture->bitmap.pixels.size() * 4 : 0; }

double factorBetween(Vector2 a, Vector2 b) { return std::max({a.x / b.x, b.x / a.x, a.y / b.y, b.y / a.y}); }

PictureUse withoutSize(PictureUse use) {
  use.size = {};
  return use;
}

}  // namespace

std::size_t Pictures::Hash::operator()(const PictureUse& use) const {
  std::size_t hash = std::hash<std::string>()(use.address);
  for (const double value : {use.offset.x, use.offset.y, use.part.x, use.part.y}) {
    hash = (hash ^ std::hash<double>()(value)) * 0x9E3779B97F4A7C15U;
  }
  return hash;
}

Pictures::Pictures(Originals& originals, Workers& workers)
    : _originals(originals), _workers(workers), _plainBox(plainBox()) {
  _decoded = originals.decoded.connect([this](const std::string& address, const Shared<Picture>& picture) {
    keep({.address = address, .size = {double(picture->bitmap.width), double(picture->bitmap.height)}}, picture);
  });
}

Vector2 Pictures::sizeOf(const std::string& address) { return _originals.see(address).size; }

Shared<Picture> Pictures::get(const PictureUse& use) {
  const std::uint64_t frame = _originals.frame();
  const Original& original = _originals.see(use.address);
  if (original.kind == Original::Kind::Unknown) return _plainBox;

  std::vector<Made>& sizes = _made[withoutSize(use)];
  auto exact = std::ranges::find(sizes, use.size, &Made::size);
  if (exact == sizes.end()) {
    std::erase_if(sizes,
                  [&](const Made& made) { return !made.picture && !made.isOrdered && made.lastUse + 1 < frame; });
    exact = sizes.insert(sizes.end(), {use.size});
  }
  if (exact->lastUse + 1 < frame) exact->since = frame;
  exact->lastUse = frame;
  if (exact->picture) return exact->picture;

  Shared<Picture> nearest;
  double distance = HUGE_VAL;  // as a factor
  for (const Made& made : sizes) {
    const double factor = factorBetween(made.size, use.size);
    if (made.picture && factor < distance) nearest = made.picture, distance = factor;
  }
  if (exact->isOrdered || original.size == Vector2()) return nearest;
  const bool isNew = exact->since == frame;
  const auto isFromLastFrame = [frame](const Made& made) { return made.lastUse + 1 == frame; };
  if (isNew && distance < TOO_BLURRED && std::ranges::any_of(sizes, isFromLastFrame)) {
    _isMoving = true;  // it is made once it rests
    return nearest;
  }
  exact->isOrdered = true;
  const Shared<Picture> made = make(use, original);
  return made ? made : nearest;
}

Shared<Picture> Pictures::make(const PictureUse& use, const Original& original) {
  const Shared<drawing::Drawings> drawings = _originals.drawings();
  const double pixels =
      use.isSliced() ? original.size.x * original.size.y * use.size.x * use.size.y : use.size.x * use.size.y;
  if (original.kind == Original::Kind::Drawing && _drawnAtOnce + pixels <= MOST_AT_ONCE) {
    _drawnAtOnce += pixels;
    const Shared<Picture> made = makePicture(use, *drawings, nullptr);
    keep(use, made);
    return made;
  }
  const std::vector<Made>& whole = _made[{.address = use.address}];
  const auto known = std::ranges::find(whole, original.size, &Made::size);
  const Shared<Picture> decoded = known == whole.end() ? nullptr : known->picture;
  _workers.order(_originals.frame(), [this, use, drawings, decoded, file = original.file] {
    const Shared<Picture> given = decoded || !file ? decoded : decodePicture(*file);
    const Shared<Picture> made = makePicture(use, *drawings, given ? &given->bitmap : nullptr);
    return [this, use, made] {
      if (keep(use, made).lastUse + 1 >= _originals.frame()) changed.fire();
    };
  });
  return nullptr;
}

Pictures::Made& Pictures::keep(const PictureUse& use, const Shared<Picture>& picture) {
  std::vector<Made>& sizes = _made[withoutSize(use)];
  auto made = std::ranges::find(sizes, use.size, &Made::size);
  if (made == sizes.end()) made = sizes.insert(sizes.end(), {.size = use.size, .lastUse = _originals.frame() - 1});
  _bitmaps.remove(bytesOf(made->picture));
  _bitmaps.add(bytesOf(picture));
  made->picture = picture;
  made->isOrdered = false;
  return *made;
}

void Pictures::endFrame() {
  forgetOldest();
  _originals.endFrame();
  _drawnAtOnce = 0;
  if (std::exchange(_isMoving, false)) changed.fire();
}

void Pictures::forgetOldest() {
  const std::uint64_t frame = _originals.frame();
  const auto last = _bitmaps.lastToForget([this] {
    Budget::Ages ages;
    for (const auto& [use, sizes] : _made) {
      for (const Made& made : sizes) ages.emplace_back(made.lastUse, bytesOf(made.picture));
    }
    return ages;
  });
  if (!last) return;
  const auto isForgotten = [&](const Made& made) {
    if (!made.picture || made.lastUse > *last || made.lastUse == frame) return false;
    _bitmaps.remove(bytesOf(made.picture));
    return true;
  };
  for (auto& [use, sizes] : _made) std::erase_if(sizes, isForgotten);
  std::erase_if(_made, [](const auto& item) { return item.second.empty(); });
}

}  // namespace engine
