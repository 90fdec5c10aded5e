#pragma once

#include <cstddef>
#include <new>
#include <utility>

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
#define HEAP_IS_WATCHED 1
#endif
#endif

// Objects of a class that derives from this come and go by the thousand: their memory is used again instead of going
// back to the heap. Where the address sanitizer watches, the heap gives each its own. For classes that nobody derives
// from, used on one thread.
template <class T>
class Pooled {
#ifndef HEAP_IS_WATCHED
 public:
  static void* operator new(std::size_t size) {
    if (!_free) fill(size);
    return std::exchange(_free, *static_cast<void**>(_free));
  }
  static void operator delete(void* memory) noexcept {
    *static_cast<void**>(memory) = std::exchange(_free, memory);
  }

 private:
  static void fill(std::size_t size) {
    constexpr std::size_t COUNT = 64;
    char* const block = static_cast<char*>(::operator new(COUNT* size));  // kept until the process ends
    for (std::size_t i = COUNT; i-- > 0;) operator delete(block + i * size);
  }
  static inline thread_local constinit void* _free = nullptr;
#endif
};
