#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "drawing/Bitmap.h"

namespace drawing {

// One side of a part of a bitmap: what lies between `from` and `to` fills `length` pixels. Backwards it is mirrored.
struct Stretch {
  double from = 0, to = 0;
  int length = 0;
};

// A part of a bitmap at another size, row by row: smooth when enlarged, and with a share of every pixel when reduced.
// Nothing of what lies around the part shows at its edges.
class Stretched {
 public:
  // Only the columns from `first` on, `count` of them. The bitmap must outlive it.
  Stretched(const Bitmap& bitmap, const Stretch& across, const Stretch& down, int first, int count);

  const std::uint32_t* row(int y);  // until the next call

 private:
  struct Mix {  // which pixels make up a new one
    int first = 0;
    std::vector<std::uint16_t> weights;  // together 256
  };
  static void mix(const Stretch& stretch, int limit, int index, Mix& result);

  enum class Way { Even, Plain, Gliding, Any };  // all one pixel; one by one; by two, with the same weights; else
  using Channels = std::uint16_t __attribute__((vector_size(8)));
  struct Column {
    int first, count;
    std::size_t weights;
  };
  void prepareColumns(const Stretch& across, int first);
  const std::uint32_t* across(int row);

  const Bitmap& _bitmap;
  Stretch _down;
  int _count;
  Way _way = Way::Any;
  std::vector<Column> _columns;
  std::vector<std::uint16_t> _weights;
  struct Kept {
    int row = -1;
    std::vector<std::uint32_t> pixels;
  };
  std::array<Kept, 2> _kept;  // rows of the bitmap, stretched across
  Mix _rows;
  std::vector<Channels> _sums;
  std::vector<std::uint32_t> _result;
};

// All of it.
Bitmap stretched(const Bitmap& bitmap, const Stretch& across, const Stretch& down);

}  // namespace drawing
