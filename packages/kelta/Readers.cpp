#include "packages/kelta/Readers.h"

#include <bit>

#include "packages/kelta/Moment.h"
#include "packages/kelta/Store.h"

namespace kelta {

thread_local Readers* Readers::listening = nullptr;

struct Readers::Slot {
  Reader::Read* ofWhole = nullptr;
  std::vector<Reader::Read*> ofEntries;  // a power of two of lists, by the hash's last bits
  std::size_t added = 0;                 // since the lists were last laid out

  Reader::Read*& entryList(std::size_t hash) { return ofEntries[hash & (ofEntries.size() - 1)]; }
  void makeRoom();
};

namespace {

template <class Read>
void link(Read& read, Read*& list) {
  read.next = list;
  read.previous = &list;
  if (list) list->previous = &read.next;
  list = &read;
}

template <class Read>
void unlink(Read& read) {
  *read.previous = read.next;
  if (read.next) read.next->previous = read.previous;
}

}  // namespace

void Readers::Slot::makeRoom() {
  if (++added <= ofEntries.size()) return;
  std::vector<Reader::Read*> reads;
  for (Reader::Read* read : ofEntries) {
    for (; read; read = read->next) reads.push_back(read);
  }
  ofEntries.assign(std::bit_ceil(std::max<std::size_t>(8, 2 * reads.size())), nullptr);
  for (Reader::Read* const read : reads) link(*read, entryList(read->hash));
  added = reads.size() + 1;
}

void Reader::forget() {
  for (Read& read : _reads) unlink(read);
  _reads.clear();
}

Readers::Readers(const Store& store) : _store(&store), _state(store.state()), _slots(_state._moment->values.size()) {}
Readers::~Readers() = default;

void Readers::refresh() {
  if (!_store) return;
  const State before = std::exchange(_state, _store->state());
  if (before._moment == _state._moment) return;

  const auto tell = [](const Reader::Read* list) {
    for (; list; list = list->next) list->reader->stateChanged();
  };
  tell(_ofAnything);
  for (std::size_t i = 0; i < _slots.size(); ++i) {
    const void* const earlier = before._moment->values[i].get();
    const void* const value = _state._moment->values[i].get();
    if (earlier == value) continue;
    Slot& slot = _slots[i];
    tell(slot.ofWhole);
    if (slot.ofEntries.empty()) continue;
    _state._moment->plan->slices[i]->_eachDifference(earlier, value, [&slot](std::size_t hash) {
      for (const Reader::Read* read = slot.entryList(hash); read; read = read->next) {
        if (read->hash == hash) read->reader->stateChanged();
      }
    });
  }
}

Readers::Listening::Listening(Readers& readers, Reader& reader)
    : previous(std::exchange(Reads::listening, static_cast<Reads*>(&readers))),
      previousReaders(std::exchange(Readers::listening, &readers)) {
  reader.forget();
  reader._readers = readers.shared_from_this();
  readers._reader = &reader;
  readers._touched.clear();
}

Readers::Listening::~Listening() {
  Reads::listening = previous;
  Readers::listening = previousReaders;
}

void Readers::slice(const AnySlice& slice, std::size_t slot, const void* value) {
  if (!slice._eachDifference) return addWhole(slot);
  _touched.push_back({value, slot});  // it will tell which entries
}

void Readers::anything() { add(_ofAnything, 0, 0); }

void Readers::entry(const void* map, std::size_t hash) {
  for (const Touched& touched : _touched) {
    if (touched.map != map) continue;
    Slot& slot = _slots[touched.slot];
    slot.makeRoom();
    return add(slot.entryList(hash), touched.slot, hash);
  }
}

void Readers::whole(const void* map) {
  for (const Touched& touched : _touched) {
    if (touched.map == map) return addWhole(touched.slot);
  }
}

void Readers::addWhole(std::size_t slot) {
  for (const Reader::Read& read : _reader->_reads) {
    if (read.isWhole && read.slot == slot) return;
  }
  add(_slots[slot].ofWhole, slot, 0);
  _reader->_reads.front().isWhole = true;
}

void Readers::add(Reader::Read*& list, std::size_t slot, std::size_t hash) {
  link(_reader->_reads.emplace_front(Reader::Read{_reader, slot, hash, false, nullptr, nullptr}), list);
}

}  // namespace kelta
