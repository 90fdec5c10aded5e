#pragma once

#include <vector>

#include "drawing/Bitmap.h"
#include "engine/painting/PixelRect.h"

struct SDL_Window;
struct SDL_Renderer;
struct SDL_Texture;

namespace host {

// Brings the engine's picture into a window: by the graphics card where there is one. Without one, that road would draw
// with the processor; the picture is copied then, and only where it has changed.
class Display {
 public:
  explicit Display(SDL_Window* window);  // throws Failure
  ~Display();
  Display(const Display&) = delete;
  Display& operator=(const Display&) = delete;

  int width() const;                                  // of the window, in pixels
  bool isSynchronised() const { return _hasRhythm; }  // showing a picture waits for the screen

  void show(const drawing::Bitmap& picture, const std::vector<engine::PixelRect>& changes);

 private:
  void showByCard(const drawing::Bitmap& picture, const std::vector<engine::PixelRect>& changes);
  void copy(const drawing::Bitmap& picture, const std::vector<engine::PixelRect>& changes);

  SDL_Window* _window;
  SDL_Renderer* _card = nullptr;
  SDL_Texture* _texture = nullptr;
  int _textureWidth = 0, _textureHeight = 0;
  bool _hasRhythm = false;
};

}  // namespace host
