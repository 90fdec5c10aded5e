#pragma once

#include <string_view>
#include <vector>

#include "engine/text/Shaper.h"

namespace engine {

struct Line {  // of clusters
  std::size_t begin = 0, end = 0;
  double width = 0;  // in ems
  bool breaksWord = false;
};

// `room`: in ems; 0: each line is as long as it likes. A masked text has no words.
std::vector<Line> linesOf(std::string_view text, const ShapedText& shaped, double room, bool isMasked);

// Leaves `count` lines at most, none of them wider than `room`; the last one keeps room for the sign that something is
// missing. Says whether anything was cut.
bool cutLines(std::vector<Line>& lines, const ShapedText& shaped, std::size_t count, double room, double sign);

// Its clusters from left to right; blanks that hang over its end come last.
std::vector<std::size_t> shownOrder(const ShapedText& shaped, const Line& line);

constexpr double ROUNDING = 1e-4;  // in ems: a box as wide as its text must hold it whatever sums led there

}  // namespace engine
