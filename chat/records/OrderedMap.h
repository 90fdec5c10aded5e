#pragma once

#include <cstddef>
#include <functional>
#include <initializer_list>
#include <utility>

#include "base/Shared.h"
#include "packages/immo/Map.h"

namespace chat {

// A persistent map of records by their `id`, which stand in the order that PLACE gives them: a member of T or a
// function of it. Ids decide between equals.
template <class T, auto PLACE>
class OrderedMap {
 public:
  using Id = decltype(T::id);
  using value_type = Shared<T>;
  using const_iterator = immo::tree::Iterator<Shared<T>>;

  OrderedMap() = default;
  OrderedMap(std::initializer_list<T> values) {
    for (const T& value : values) put(share(value));
  }

  Shared<T> get(const Id& id) const { return _byId.get(id); }  // null for an unknown one
  bool contains(const Id& id) const { return _byId.contains(id); }
  std::size_t size() const { return immo::tree::size(_inOrder); }
  bool empty() const { return !_inOrder; }
  const Shared<T>& operator[](std::size_t index) const { return immo::tree::at(_inOrder, index); }
  Shared<T> first() const { return empty() ? nullptr : (*this)[0]; }
  Shared<T> last() const { return empty() ? nullptr : (*this)[size() - 1]; }
  const_iterator begin() const { return const_iterator(_inOrder.get()); }
  const_iterator end() const { return const_iterator(nullptr); }

  // In place of the one with the same id.
  [[nodiscard]] OrderedMap set(Shared<T> value) const {
    OrderedMap changed = *this;
    changed.put(std::move(value));
    return changed;
  }
  [[nodiscard]] OrderedMap erase(const Id& id) const {
    OrderedMap changed = *this;
    changed.take(id);
    return changed;
  }

  bool operator==(const OrderedMap& other) const { return _inOrder == other._inOrder; }  // the same version?

 private:
  static bool isBefore(const T& a, const T& b) {
    const auto placeOfA = std::invoke(PLACE, a), placeOfB = std::invoke(PLACE, b);
    return placeOfA < placeOfB || (placeOfA == placeOfB && a.id < b.id);
  }
  std::size_t placeOf(const T& value) const {  // how many stand before it
    std::size_t from = 0, to = size();
    while (from < to) {
      const std::size_t middle = (from + to) / 2;
      if (isBefore(*(*this)[middle], value)) {
        from = middle + 1;
      } else {
        to = middle;
      }
    }
    return from;
  }
  void put(Shared<T> value) {
    take(value->id);
    _inOrder = immo::tree::insertAt(_inOrder, placeOf(*value), value);
    const Id id = value->id;
    _byId = _byId.set(id, std::move(value));
  }
  void take(const Id& id) {
    const Shared<T> value = get(id);
    if (!value) return;
    _inOrder = immo::tree::eraseAt(_inOrder, placeOf(*value));
    _byId = _byId.erase(id);
  }

  immo::Map<Id, Shared<T>> _byId;
  immo::tree::Link<Shared<T>> _inOrder;
};

}  // namespace chat
