#pragma once

#include <algorithm>
#include <functional>
#include <initializer_list>
#include <utility>
#include <vector>

#include "packages/immo/Reads.h"
#include "packages/immo/Tree.h"

namespace immo {

// A persistent map: changing one entry copies a short path and gives a new version; the old one stays as it was.
// Iterates in key order, like a standard container.
template <class K, class V>
class Map {
 public:
  using Entry = std::pair<K, V>;
  using value_type = Entry;
  using const_iterator = tree::Iterator<Entry>;
  using iterator = const_iterator;

  Map() = default;
  Map(std::initializer_list<Entry> entries) : Map(entries.begin(), entries.end()) {}
  template <class Iterator>
  Map(Iterator begin, Iterator end) {  // of two entries with one key the later counts
    const auto isNotBefore = [](const Entry& a, const Entry& b) { return !(a.first < b.first); };
    const std::vector<Entry> entries(begin, end);
    if (std::adjacent_find(entries.begin(), entries.end(), isNotBefore) == entries.end()) {
      _root = tree::build<Entry>(entries.begin(), entries.size());
    } else {
      for (const Entry& entry : entries) _root = put(_root, entry);
    }
  }

  Map(const Map& other) : _root(other.root()) {}
  Map(Map&&) noexcept = default;
  Map& operator=(const Map& other) {
    _root = other.root();
    return *this;
  }
  Map& operator=(Map&&) noexcept = default;
  ~Map() = default;

  const V* find(const K& key) const {
    if (Reads* const reads = Reads::listening) {
      if constexpr (IS_HASHED) {
        reads->entry(this, std::hash<K>()(key));
      } else {
        reads->whole(this);
      }
    }
    const Node* node = _root.get();
    while (node) {
      if (key < node->item.first) {
        node = node->left.get();
      } else if (node->item.first < key) {
        node = node->right.get();
      } else {
        return &node->item.second;
      }
    }
    return nullptr;
  }
  V get(const K& key) const {  // V() without an entry: a null Shared, 0, nothing
    const V* const value = find(key);
    return value ? *value : V();
  }
  bool contains(const K& key) const { return find(key) != nullptr; }
  std::size_t size() const { return tree::size(root()); }
  bool empty() const { return !root(); }
  const_iterator begin() const { return const_iterator(root().get()); }
  const_iterator end() const { return const_iterator(nullptr); }

  // Each gives a new version, also when the contents come out equal.
  [[nodiscard]] Map set(const K& key, V value) const { return Map(put(root(), {key, std::move(value)})); }
  [[nodiscard]] Map erase(const K& key) const { return Map(find(key) ? without(root(), key) : tree::renewed(root())); }
  [[nodiscard]] Map join(const Map& later) const {  // the later one wins
    if (!root()) return Map(tree::renewed(later.root()));
    Link joined = tree::renewed(root());
    for (const Entry& entry : later) joined = put(joined, entry);
    return Map(std::move(joined));
  }

  bool operator==(const Map& other) const { return root() == other.root(); }  // the same version?

  // visit(keyHash) for each key whose entry differs between two versions; quick where they share most of it.
  template <class Visit>
  requires requires(const K& key) { std::hash<K>()(key); }
  static void eachDifference(const Map& before, const Map& after, Visit visit) {
    const auto report = [&](const Entry& entry) { visit(std::hash<K>()(entry.first)); };
    tree::Walk<Entry> old(before._root.get());
    tree::Walk<Entry> now(after._root.get());
    while (!old.atEnd() || !now.atEnd()) {
      if (tree::Walk<Entry>::skipShared(old, now)) continue;
      if (now.atEnd() || (!old.atEnd() && old->first < now->first)) {
        report(*old);
        old.next();
      } else if (old.atEnd() || now->first < old->first) {
        report(*now);
        now.next();
      } else {
        if (!isSame(old->second, now->second)) report(*now);
        old.next();
        now.next();
      }
    }
  }

 private:
  using Node = tree::Node<Entry>;
  using Link = tree::Link<Entry>;
  static constexpr bool IS_HASHED = requires(const K& key) { std::hash<K>()(key); };

  static bool isSame(const V& a, const V& b) {
    if constexpr (requires { a == b; }) {
      return a == b;
    } else {
      return false;
    }
  }

  explicit Map(Link root) : _root(std::move(root)) {}

  const Link& root() const {  // whoever reads more than one entry
    if (Reads* const reads = Reads::listening) reads->whole(this);
    return _root;
  }

  static Link put(const Link& node, Entry entry) {
    if (!node) return tree::join<Entry>(nullptr, std::move(entry), nullptr);
    if (entry.first < node->item.first)
      return tree::balance(put(node->left, std::move(entry)), node->item, node->right);
    if (node->item.first < entry.first)
      return tree::balance(node->left, node->item, put(node->right, std::move(entry)));
    return tree::join(node->left, std::move(entry), node->right);
  }
  static Link without(const Link& node, const K& key) {
    if (key < node->item.first) return tree::balance(without(node->left, key), node->item, node->right);
    if (node->item.first < key) return tree::balance(node->left, node->item, without(node->right, key));
    return tree::eraseAt(node, tree::size(node->left));
  }

  Link _root;
};

}  // namespace immo
