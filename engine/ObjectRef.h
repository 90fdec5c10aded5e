#pragma once

#include <utility>

#include "base/Pooled.h"

class Object;

// A weak handle on an engine object: empty before there is one and once it has been destroyed. Copies are one handle,
// so a component can make a `slot()` and hand it down for a wrapper to fill.
class ObjectRef {
 public:
  ObjectRef() = default;
  static ObjectRef slot() { return ObjectRef(new Cell); }
  static ObjectRef both(const ObjectRef& a, const ObjectRef& b);  // a slot that fills the two

  ObjectRef(const ObjectRef& other) noexcept : _cell(other._cell) {
    if (_cell) ++_cell->copies;
  }
  ObjectRef(ObjectRef&& other) noexcept : _cell(std::exchange(other._cell, nullptr)) {}
  ObjectRef& operator=(ObjectRef other) noexcept {
    std::swap(_cell, other._cell);
    return *this;
  }
  ~ObjectRef() {
    if (_cell && --_cell->copies == 0) _cell->isPair ? freeBoth() : delete _cell;
  }

  Object* get() const { return _cell ? _cell->object : nullptr; }
  Object* operator->() const;  // throws when empty
  Object& operator*() const { return *operator->(); }
  explicit operator bool() const { return get() != nullptr; }
  unsigned copies() const { return _cell ? _cell->copies : 0; }  // of this handle, the object's own included
  bool operator==(const ObjectRef& other) const { return _cell == other._cell || (get() && get() == other.get()); }

  void fill(Object* object) const {  // every copy sees it; only for a slot
    if (!_cell) return;
    _cell->object = object;
    if (_cell->isPair) fillBoth(object);
  }
  void leave(const Object* object) const;  // empties the slot, unless another has filled it since

 private:
  struct Cell : Pooled {
    Object* object = nullptr;
    unsigned copies = 1;
    bool isPair = false;
  };
  struct Pair;
  void freeBoth() const;
  void fillBoth(Object* object) const;
  explicit ObjectRef(Cell* cell) : _cell(cell) {}

  Cell* _cell = nullptr;
};
