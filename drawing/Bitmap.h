#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace drawing {

struct Bitmap {  // premultiplied, 4 bytes a pixel: blue, green, red, alpha
  int width = 0, height = 0;
  std::vector<std::uint32_t> pixels;

  Bitmap() = default;
  Bitmap(int wide, int high)
      : width(wide), height(high), pixels(static_cast<std::size_t>(wide) * static_cast<std::size_t>(high)) {}
  std::uint32_t* row(int y) { return pixels.data() + static_cast<std::size_t>(y) * static_cast<std::size_t>(width); }
  const std::uint32_t* row(int y) const { return const_cast<Bitmap*>(this)->row(y); }
};

std::string encodePng(const Bitmap& bitmap);
std::optional<Bitmap> decodePng(std::string_view bytes);       // nothing for what is none
void writePng(const Bitmap& bitmap, const std::string& file);  // throws Failure

}  // namespace drawing
