#pragma once

#include <array>
#include <cstddef>
#include <iterator>
#include <memory>
#include <utility>
#include <vector>

#include "base/Pooled.h"

// The balanced tree below `Map` and `List`. Its nodes never change: a new version copies the path to what differs and
// shares the rest. Balanced by weight, so that a node knows its place.
namespace immo::tree {

template <class T>
struct Node;
template <class T>
using Link = std::shared_ptr<const Node<T>>;

template <class T>
struct Node {
  T item;
  Link<T> left, right;
  std::size_t size;
};

template <class T>
std::size_t size(const Link<T>& node) {
  return node ? node->size : 0;
}

template <class T>
Link<T> join(Link<T> left, T item, Link<T> right) {  // as they are
  const std::size_t count = size(left) + size(right) + 1;
  return std::allocate_shared<const Node<T>>(PoolAllocator<Node<T>>(),
                                             Node<T>{std::move(item), std::move(left), std::move(right), count});
}

constexpr std::size_t MAX_RATIO =
    3;  // between the sizes of siblings; with 2 for the choice of the rotation it stays balanced

// For sides that one insertion or removal has unbalanced at most.
template <class T>
Link<T> balance(Link<T> left, T item, Link<T> right) {
  const std::size_t lefts = size(left);
  const std::size_t rights = size(right);
  if (lefts + rights > 1 && rights > MAX_RATIO * lefts) {
    if (size(right->left) < 2 * size(right->right)) {
      return join(join(std::move(left), std::move(item), right->left), right->item, right->right);
    }
    const Link<T>& middle = right->left;
    return join(join(std::move(left), std::move(item), middle->left), middle->item,
                join(middle->right, right->item, right->right));
  }
  if (lefts + rights > 1 && lefts > MAX_RATIO * rights) {
    if (size(left->right) < 2 * size(left->left)) {
      return join(left->left, left->item, join(left->right, std::move(item), std::move(right)));
    }
    const Link<T>& middle = left->right;
    return join(join(left->left, left->item, middle->left), middle->item,
                join(middle->right, std::move(item), std::move(right)));
  }
  return join(std::move(left), std::move(item), std::move(right));
}

template <class T>
Link<T> insertAt(const Link<T>& node, std::size_t index, T item) {
  if (!node) return join<T>(nullptr, std::move(item), nullptr);
  const std::size_t lefts = size(node->left);
  if (index <= lefts) return balance(insertAt(node->left, index, std::move(item)), node->item, node->right);
  return balance(node->left, node->item, insertAt(node->right, index - lefts - 1, std::move(item)));
}

// Sides of any size.
template <class T>
Link<T> concat(const Link<T>& left, T item, const Link<T>& right) {
  if (!left) return insertAt(right, 0, std::move(item));
  if (!right) return insertAt(left, left->size, std::move(item));
  if (right->size > MAX_RATIO * left->size) {
    return balance(concat(left, std::move(item), right->left), right->item, right->right);
  }
  if (left->size > MAX_RATIO * right->size) {
    return balance(left->left, left->item, concat(left->right, std::move(item), right));
  }
  return join(left, std::move(item), right);
}

template <class T>
const T& at(const Link<T>& root, std::size_t index) {
  const Node<T>* node = root.get();
  while (true) {
    const std::size_t lefts = size(node->left);
    if (index == lefts) return node->item;
    if (index < lefts) {
      node = node->left.get();
    } else {
      index -= lefts + 1;
      node = node->right.get();
    }
  }
}

template <class T>
Link<T> eraseAt(const Link<T>& node, std::size_t index) {
  const std::size_t lefts = size(node->left);
  if (index < lefts) return balance(eraseAt(node->left, index), node->item, node->right);
  if (index > lefts) return balance(node->left, node->item, eraseAt(node->right, index - lefts - 1));
  if (!node->left) return node->right;
  if (!node->right) return node->left;
  return balance(node->left, at(node->right, 0), eraseAt(node->right, 0));
}

template <class T>
Link<T> concat(const Link<T>& left, const Link<T>& right) {
  if (!left) return right;
  if (!right) return left;
  return concat(left, at(right, 0), eraseAt(right, 0));
}

template <class T>
Link<T> replaceAt(const Link<T>& node, std::size_t index, T item) {
  const std::size_t lefts = size(node->left);
  if (index < lefts) return join(replaceAt(node->left, index, std::move(item)), node->item, node->right);
  if (index > lefts) return join(node->left, node->item, replaceAt(node->right, index - lefts - 1, std::move(item)));
  return join(node->left, std::move(item), node->right);
}

template <class T>
Link<T> first(const Link<T>& node, std::size_t count) {
  if (!node || count == 0) return nullptr;
  if (count >= node->size) return node;
  const std::size_t lefts = size(node->left);
  if (count <= lefts) return first(node->left, count);
  return concat(node->left, node->item, first(node->right, count - lefts - 1));
}

template <class T>
Link<T> withoutFirst(const Link<T>& node, std::size_t count) {
  if (!node || count >= node->size) return nullptr;
  if (count == 0) return node;
  const std::size_t lefts = size(node->left);
  if (count > lefts) return withoutFirst(node->right, count - lefts - 1);
  return concat(withoutFirst(node->left, count), node->item, node->right);
}

template <class T, class Iterator>
Link<T> build(Iterator from, std::size_t count) {  // from a sequence that can be read at any place
  if (count == 0) return nullptr;
  const std::size_t lefts = count / 2;
  const auto middle = from + static_cast<std::ptrdiff_t>(lefts);
  return join<T>(build<T>(from, lefts), *middle, build<T>(middle + 1, count - lefts - 1));
}

// The same items in a new version.
template <class T>
Link<T> renewed(const Link<T>& node) {
  return node ? std::allocate_shared<const Node<T>>(PoolAllocator<Node<T>>(), *node) : nullptr;
}

// Valid while a version that holds the items lives.
template <class T>
class Iterator {
 public:
  using iterator_category = std::forward_iterator_tag;
  using value_type = T;
  using difference_type = std::ptrdiff_t;
  using pointer = const T*;
  using reference = const T&;

  Iterator() = default;
  explicit Iterator(const Node<T>* root) { descend(root); }

  reference operator*() const { return _ahead[_depth - 1]->item; }
  pointer operator->() const { return &**this; }
  Iterator& operator++() {
    const Node<T>* const node = _ahead[--_depth];
    descend(node->right.get());
    return *this;
  }
  Iterator operator++(int) {
    Iterator before = *this;
    ++*this;
    return before;
  }
  bool operator==(const Iterator& other) const {
    return _depth == other._depth && (_depth == 0 || _ahead[_depth - 1] == other._ahead[_depth - 1]);
  }

 private:
  void descend(const Node<T>* node) {
    for (; node; node = node->left.get()) _ahead[_depth++] = node;
  }

  static constexpr std::size_t MAX_DEPTH = 80;   // of a tree as large as memory
  std::array<const Node<T>*, MAX_DEPTH> _ahead;  // those still to come on the way back to the root
  std::size_t _depth = 0;
};

// Goes through a version beside another one, past what both share.
template <class T>
class Walk {
 public:
  explicit Walk(const Node<T>* root) { push(root, true); }

  bool atEnd() const { return _ahead.empty(); }
  const T* operator->() const { return &_ahead.back().node->item; }
  const T& operator*() const { return _ahead.back().node->item; }
  void next() { _ahead.pop_back(); }

  // True: both went past something. False: each stands at an item or at its end.
  static bool skipShared(Walk& a, Walk& b) {
    while (a.atSubtree() || b.atSubtree()) {
      if (a.atSubtree() && b.atSubtree() && a._ahead.back().node == b._ahead.back().node) {
        a.next();
        b.next();
        return true;
      }
      const bool openA = a.atSubtree() && (!b.atSubtree() || a._ahead.back().node->size >= b._ahead.back().node->size);
      (openA ? a : b).open();
    }
    return false;
  }

 private:
  struct Place {
    const Node<T>* node;
    bool isSubtree;  // else the node's own item
  };
  bool atSubtree() const { return !_ahead.empty() && _ahead.back().isSubtree; }
  void push(const Node<T>* node, bool isSubtree) {
    if (node) _ahead.push_back({node, isSubtree});
  }
  void open() {
    const Node<T>* const node = _ahead.back().node;
    _ahead.pop_back();
    push(node->right.get(), true);
    push(node, false);
    push(node->left.get(), true);
  }

  std::vector<Place> _ahead;
};

}  // namespace immo::tree
