/*
 * Gives cairo's contexts, surfaces and patterns owners that release them at the end of their
 * scope, and wraps a Bitmap's pixels as a surface without copying them.
 */
#pragma once

#include <cairo.h>

#include <memory>

#include "drawing/Bitmap.h"

namespace drawing {

struct CairoDelete {
  void operator()(cairo_t* cairo) const { cairo_destroy(cairo); }
  void operator()(cairo_surface_t* surface) const { cairo_surface_destroy(surface); }
  void operator()(cairo_pattern_t* pattern) const { cairo_pattern_destroy(pattern); }
};
using Surface = std::unique_ptr<cairo_surface_t, CairoDelete>;
using Pattern = std::unique_ptr<cairo_pattern_t, CairoDelete>;
using Cairo = std::unique_ptr<cairo_t, CairoDelete>;

// Draws into the bitmap, which must outlive it and keep its size.
inline Surface surfaceOf(Bitmap& bitmap) {
  // Rows lie width * 4 bytes apart, without padding: in a bitmap 10 wide, row(2) starts 80 bytes
  // in.
  return Surface(cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(bitmap.pixels.data()),
                                                     CAIRO_FORMAT_ARGB32, bitmap.width, bitmap.height,
                                                     bitmap.width * 4));
}
// Only to read from.
inline Surface surfaceOf(const Bitmap& bitmap) { return surfaceOf(const_cast<Bitmap&>(bitmap)); }
// The context holds its own reference to the surface, but not to the pixels beneath.
inline Cairo cairoOn(const Surface& surface) { return Cairo(cairo_create(surface.get())); }

}  // namespace drawing
