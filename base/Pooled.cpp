#include "base/Pooled.h"

#ifndef HEAP_IS_WATCHED

void* Pool::makeBlocks(std::size_t size) {
  constexpr std::size_t COUNT = 64;
  char* const blocks = static_cast<char*>(::operator new(size* COUNT));  // kept until the process ends
  void* next = nullptr;
  for (std::size_t i = COUNT; i-- > 0;)
    *reinterpret_cast<void**>(blocks + i * size) = std::exchange(next, blocks + i * size);
  return next;
}

#endif
