#pragma once

#include <algorithm>

#include "packages/immo/List.h"
#include "packages/immo/Map.h"

namespace immo {

template <class C>
bool sameContents(const C& a, const C& b) {  // for tests and rare comparisons by value
  return a == b || (a.size() == b.size() && std::equal(a.begin(), a.end(), b.begin()));
}

}  // namespace immo
