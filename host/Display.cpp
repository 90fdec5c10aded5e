#include "host/Display.h"

#include <SDL.h>

#include <filesystem>
#include <memory>

#include "base/Error.h"
#include "drawing/Stretched.h"

namespace host {

namespace {

bool hasGraphicsCard() {
  std::error_code none;
  for (const auto& device : std::filesystem::directory_iterator("/dev/dri", none)) {
    if (device.path().filename().string().starts_with("renderD")) return true;
  }
  return false;
}

SDL_Rect toSdl(const engine::PixelRect& rect) { return {rect.left, rect.top, rect.width(), rect.height()}; }

}  // namespace

Display::Display(SDL_Window* window) : _window(window) {
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "1");
  if (hasGraphicsCard()) _card = SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC);
  if (!_card) SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
  SDL_RendererInfo info;
  _hasRhythm = _card && SDL_GetRendererInfo(_card, &info) == 0 && (info.flags & SDL_RENDERER_PRESENTVSYNC) != 0;
  if (!_card && !SDL_GetWindowSurface(window)) throw Failure(std::string("No picture: ") + SDL_GetError());
}

Display::~Display() {
  if (_texture) SDL_DestroyTexture(_texture);
  if (_card) SDL_DestroyRenderer(_card);
}

int Display::width() const {
  int pixels = 0;
  SDL_GetWindowSizeInPixels(_window, &pixels, nullptr);
  return pixels;
}

void Display::show(const drawing::Bitmap& picture, const std::vector<engine::PixelRect>& changes) {
  _card ? showByCard(picture, changes) : copy(picture, changes);
}

void Display::showByCard(const drawing::Bitmap& picture, const std::vector<engine::PixelRect>& changes) {
  if (picture.width != _textureWidth || picture.height != _textureHeight) {
    if (_texture) SDL_DestroyTexture(_texture);
    _texture =
        SDL_CreateTexture(_card, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STREAMING, picture.width, picture.height);
    _textureWidth = picture.width;
    _textureHeight = picture.height;
  }
  if (!_texture) return;
  for (const engine::PixelRect& change : changes) {
    const SDL_Rect rect = toSdl(change);
    SDL_UpdateTexture(_texture, &rect, picture.row(change.top) + change.left, picture.width * 4);
  }
  SDL_RenderClear(_card);
  SDL_RenderCopy(_card, _texture, nullptr, nullptr);
  SDL_RenderPresent(_card);
}

void Display::copy(const drawing::Bitmap& picture, const std::vector<engine::PixelRect>& changes) {
  SDL_Surface* const target = SDL_GetWindowSurface(_window);  // another one after each change of its size
  if (!target) return;
  const auto& [width, height, pixels] = picture;
  if (target->w != width || target->h != height) {  // the wanted scale is not the window's own
    return copy(stretched(picture, {0, double(width), target->w}, {0, double(height), target->h}),
                {{0, 0, target->w, target->h}});
  }
  const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> source(
      SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint32_t*>(pixels.data()), width, height, 32, width * 4,
                                         SDL_PIXELFORMAT_RGB888),
      SDL_FreeSurface);
  if (!source) return;
  std::vector<SDL_Rect> rects;
  for (const engine::PixelRect& change : changes) {
    SDL_Rect place = rects.emplace_back(toSdl(change));
    SDL_BlitSurface(source.get(), &rects.back(), target, &place);
  }
  SDL_UpdateWindowSurfaceRects(_window, rects.data(), static_cast<int>(rects.size()));
}

}  // namespace host
