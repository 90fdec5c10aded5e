#pragma once

#include <functional>
#include <random>
#include <string>
#include <string_view>

#include "engine/scene/things/Brush.h"
#include "site/Pictures.h"

namespace site {

using engine::colorOf;
using engine::Cover;
using engine::darker;
using engine::lighter;
using engine::mixed;

// Draws on a field that is 1 high. Two brushes of one seed draw the same.
struct Brush : engine::Brush {
  double width;
  std::mt19937 random;

  double between(double low, double high) { return low + (high - low) * (random() / 4294967296.0); }
};

std::string paint(Size size, const std::string& seed, const std::function<void(Brush&)>& draw);  // a PNG

}  // namespace site
