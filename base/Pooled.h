#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <new>
#include <utility>

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
#define HEAP_IS_WATCHED 1
#endif
#endif

// What comes and goes by the thousand uses its memory again instead of going back to the heap each time. Where the
// address sanitizer watches, the heap gives each its own. For one thread: memory given back on another one stays there.

class FreeBlocks {  // of one size
 public:
  void* take(std::size_t size) {
    if (!_first) fill(size);
    return std::exchange(_first, *static_cast<void**>(_first));
  }
  void give(void* block) noexcept { *static_cast<void**>(block) = std::exchange(_first, block); }

 private:
  void fill(std::size_t size) {
    constexpr std::size_t COUNT = 64;
    char* const blocks = static_cast<char*>(::operator new(COUNT* size));  // kept until the process ends
    for (std::size_t i = COUNT; i-- > 0;) give(blocks + i * size);
  }

  void* _first = nullptr;
};

// A class that derives from this, and that nobody derives from.
template <class T>
class Pooled {
#ifndef HEAP_IS_WATCHED
 public:
  static void* operator new(std::size_t size) { return _blocks.take(size); }
  static void operator delete(void* block) noexcept { _blocks.give(block); }

 private:
  static inline thread_local constinit FreeBlocks _blocks = {};
#endif
};

// For the short arrays of many vectors, and for `std::allocate_shared`.
#ifdef HEAP_IS_WATCHED
template <class T>
using PoolAllocator = std::allocator<T>;
#else
template <class T>
class PoolAllocator {
 public:
  using value_type = T;
  PoolAllocator() = default;
  template <class U>
  PoolAllocator(const PoolAllocator<U>&) noexcept {}  // NOLINT

  T* allocate(std::size_t count) {
    void* const memory = count <= LONGEST ? _blocks[count].take(count * sizeof(T)) : ::operator new(count * sizeof(T));
    return static_cast<T*>(memory);
  }
  void deallocate(T* memory, std::size_t count) noexcept {
    count <= LONGEST ? _blocks[count].give(memory) : ::operator delete(memory);
  }
  bool operator==(const PoolAllocator&) const = default;

 private:
  static constexpr std::size_t LONGEST = 16;
  static_assert(sizeof(T) >= sizeof(void*));
  static inline thread_local constinit std::array<FreeBlocks, LONGEST + 1> _blocks = {};
};
#endif
