#pragma once

#include <cstddef>
#include <forward_list>
#include <memory>
#include <vector>

#include "base/Pooled.h"
#include "packages/immo/Reads.h"
#include "packages/kelta/State.h"

namespace kelta {

class Readers;
class Store;

// Reads some of the state, and is told when just that has changed.
class Reader {
 public:
  Reader() = default;
  Reader(const Reader&) = delete;
  Reader& operator=(const Reader&) = delete;

 protected:
  ~Reader() { forget(); }
  void forget();

 private:
  friend class Readers;
  virtual void stateChanged() = 0;

  struct Read {  // a slice, or the entry of a map with a key of this hash; linked with those of other readers
    Reader* reader;
    std::size_t slot, hash;
    bool isWhole;
    Read* next;
    Read** previous;
  };
  std::forward_list<Read, PoolAllocator<Read>> _reads;
  std::shared_ptr<Readers> _readers;
};

// The readers of one store. They all see one moment of it until `refresh` takes up the newest.
class Readers final : public std::enable_shared_from_this<Readers>, private immo::Reads {
 public:
  explicit Readers(const Store& store);
  ~Readers();

  const State& state() const { return _state; }
  void refresh();  // tells each reader that has read what is different now

  template <class F>
  void read(Reader& reader, F work) {  // work(state); what the reader read before no longer counts
    const Listening listening(*this, reader);
    work(_state);
  }

 private:
  friend class State;
  friend class Store;
  struct Listening {
    Listening(Readers& readers, Reader& reader);
    ~Listening();
    Reads* const previous;
    Readers* const previousReaders;
  };
  struct Slot;
  struct Touched {
    const void* map;
    std::size_t slot;
  };

  void slice(const AnySlice& slice, std::size_t slot, const void* value);
  void anything();
  void entry(const void* map, std::size_t hash) override;
  void whole(const void* map) override;
  void add(Reader::Read*& list, std::size_t slot, std::size_t hash);
  void addWhole(std::size_t slot);

  static thread_local Readers* listening;

  const Store* _store;  // null once it is gone
  State _state;
  std::vector<Slot> _slots;
  Reader::Read* _ofAnything = nullptr;
  Reader* _reader = nullptr;  // who reads now, and the maps that it has come by
  std::vector<Touched> _touched;
};

}  // namespace kelta
