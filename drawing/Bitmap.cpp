/*
 * Turns pictures in memory into PNG bytes and back by letting cairo stream through small
 * callbacks, into a string or out of a view. Writing a file first encodes in memory, so a picture
 * that cannot be encoded leaves the file untouched. Encoding and writing report trouble by
 * throwing Failure, whereas undecodable bytes give an empty optional.
 */
#include "drawing/Bitmap.h"

#include <algorithm>
#include <cstring>
#include <fstream>

#include "base/Error.h"
#include "drawing/Cairo.h"

namespace drawing {

std::string encodePng(const Bitmap& bitmap) {
  std::string png;
  const Surface surface = surfaceOf(bitmap);
  const cairo_status_t status = cairo_surface_write_to_png_stream(
      surface.get(),
      [](void* target, const unsigned char* bytes, unsigned size) {
        static_cast<std::string*>(target)->append(reinterpret_cast<const char*>(bytes), size);
        return CAIRO_STATUS_SUCCESS;
      },
      &png);
  if (status != CAIRO_STATUS_SUCCESS)
    throw Failure(std::string("Cannot write a picture: ") + cairo_status_to_string(status));
  return png;
}

namespace {

// Whether the header promises a picture that is worth the memory.
bool isReasonable(std::string_view png) {
  // 8 bytes of signature, 4 of length, 4 of type, then width and height with 4 each make 24.
  constexpr std::size_t SIZES_END = 24;
  constexpr std::uint64_t MOST_PIXELS = 1 << 24;  // larger ones are never shown, but a small file can hold them
  if (png.size() < SIZES_END || png.substr(12, 4) != "IHDR") return false;
  const auto number = [&](std::size_t at) {
    std::uint64_t value = 0;
    // The highest byte comes first, so 00 00 02 D0 reads as 720; without the cast, bytes above 127
    // could turn negative.
    for (std::size_t i = at; i < at + 4; ++i) value = value << 8 | static_cast<unsigned char>(png[i]);
    return value;
  };
  return number(16) * number(20) <= MOST_PIXELS;
}

}  // namespace

std::optional<Bitmap> decodePng(std::string_view bytes) {
  if (!isReasonable(bytes)) return std::nullopt;
  const Surface png(cairo_image_surface_create_from_png_stream(
      [](void* source, unsigned char* target, unsigned size) {
        // Each read shortens the view, which is decodePng's own copy; asking for more than is left
        // ends in an error.
        auto& rest = *static_cast<std::string_view*>(source);
        if (rest.size() < size) return CAIRO_STATUS_READ_ERROR;
        std::memcpy(target, rest.data(), size);
        rest.remove_prefix(size);
        return CAIRO_STATUS_SUCCESS;
      },
      &bytes));
  if (cairo_surface_status(png.get()) != CAIRO_STATUS_SUCCESS) return std::nullopt;
  Bitmap bitmap(cairo_image_surface_get_width(png.get()), cairo_image_surface_get_height(png.get()));
  const Surface surface = surfaceOf(bitmap);
  const Cairo cairo = cairoOn(surface);
  // Painting turns whichever format the reader chose into the bitmap's premultiplied ARGB32.
  cairo_set_source_surface(cairo.get(), png.get(), 0, 0);
  cairo_set_operator(cairo.get(), CAIRO_OPERATOR_SOURCE);
  cairo_paint(cairo.get());
  return bitmap;
}

void writePng(const Bitmap& bitmap, const std::string& file) {
  const std::string png = encodePng(bitmap);
  std::ofstream out(file, std::ios::binary);
  if (!out.write(png.data(), static_cast<std::streamsize>(png.size())).flush()) throw Failure("Cannot write " + file);
}

}  // namespace drawing
