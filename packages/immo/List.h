#pragma once

#include <initializer_list>
#include <utility>
#include <vector>

#include "base/Error.h"
#include "packages/immo/Tree.h"

namespace immo {

// A persistent list: every change copies a short path and gives a new version; the old one stays as it was.
template <class T>
class List {
 public:
  using value_type = T;
  using const_iterator = tree::Iterator<T>;
  using iterator = const_iterator;

  List() = default;
  List(std::initializer_list<T> items) : List(items.begin(), items.end()) {}
  template <class Iterator>
  List(Iterator begin, Iterator end) {
    const std::vector<T> items(begin, end);
    _root = tree::build<T>(items.begin(), items.size());
  }

  const T& operator[](std::size_t index) const {
    if (index >= size()) throw Error("The list has no item " + std::to_string(index));
    return tree::at(_root, index);
  }
  std::size_t size() const { return tree::size(_root); }
  bool empty() const { return !_root; }
  const_iterator begin() const { return const_iterator(_root.get()); }
  const_iterator end() const { return const_iterator(nullptr); }

  [[nodiscard]] List append(T value) const { return List(tree::insertAt(_root, size(), std::move(value))); }
  [[nodiscard]] List set(std::size_t index, T value) const {
    if (index >= size()) throw Error("The list has no item " + std::to_string(index));
    return List(tree::replaceAt(_root, index, std::move(value)));
  }
  [[nodiscard]] List erase(std::size_t index, std::size_t count = 1) const {  // what lies beyond the end is ignored
    if (index >= size() || count == 0) return List(tree::renewed(_root));
    const std::size_t rest = size() - index;
    return List(tree::concat(tree::first(_root, index), tree::withoutFirst(_root, index + std::min(count, rest))));
  }
  [[nodiscard]] List join(const List& later) const {
    return List(empty() || later.empty() ? tree::renewed(empty() ? later._root : _root)
                                         : tree::concat(_root, later._root));
  }

  bool operator==(const List& other) const { return _root == other._root; }  // the same version?

 private:
  explicit List(tree::Link<T> root) : _root(std::move(root)) {}
  tree::Link<T> _root;
};

}  // namespace immo
