#pragma once

#include <array>
#include <cstddef>
#include <memory>
#include <new>
#include <utility>

// What comes and goes by the thousand uses its memory again instead of going back to the heap each time. Memory given
// back on another thread stays there. Where the address sanitizer watches, the heap gives each its own.

#if defined(__has_feature)
#if __has_feature(address_sanitizer)
#define HEAP_IS_WATCHED 1
#endif
#endif

#ifdef HEAP_IS_WATCHED

class Pooled {};
template <class T>
using PoolAllocator = std::allocator<T>;

#else

class Pool {
 public:
  static void* take(std::size_t size) {
    if (size > LARGEST) return ::operator new(size);
    void*& free = _free[classOf(size)];
    if (!free) free = makeBlocks((classOf(size) + 1) * STEP);
    return std::exchange(free, *static_cast<void**>(free));
  }
  static void give(void* block, std::size_t size) noexcept {
    if (size > LARGEST) return ::operator delete(block);
    *static_cast<void**>(block) = std::exchange(_free[classOf(size)], block);
  }

 private:
  static constexpr std::size_t STEP = 16;  // also the alignment
  static constexpr std::size_t LARGEST = 1024;
  static constexpr std::size_t classOf(std::size_t size) { return size == 0 ? 0 : (size - 1) / STEP; }
  static void* makeBlocks(std::size_t size);  // linked, each to the next

  static inline thread_local constinit std::array<void*, LARGEST / STEP> _free =
      {};  // the first free block of each size
};

// To derive from.
class Pooled {
 public:
  static void* operator new(std::size_t size) { return Pool::take(size); }
  static void operator delete(void* block, std::size_t size) noexcept { Pool::give(block, size); }
};

// For the short arrays of many vectors, and for `std::allocate_shared`.
template <class T>
class PoolAllocator {
 public:
  using value_type = T;
  PoolAllocator() = default;
  template <class U>
  PoolAllocator(const PoolAllocator<U>&) noexcept {}  // NOLINT

  T* allocate(std::size_t count) { return static_cast<T*>(Pool::take(count * sizeof(T))); }
  void deallocate(T* memory, std::size_t count) noexcept { Pool::give(memory, count * sizeof(T)); }
  bool operator==(const PoolAllocator&) const = default;
};

#endif
