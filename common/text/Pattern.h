#pragma once

#include <bitset>
#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

// The small patterns that separators are written in, matched byte by byte: `.` any byte; `%d %s %w %x %a` classes and
// `%D`... their complements; `%` before another character stands for that one; `[a-z%s]` and `[^...]` sets; after one
// of these `*`, `+` (longest), `-` (shortest) and `?`; `^` and `$` at the ends. Parentheses are ignored.
class Pattern {
 public:
  struct Match {
    std::size_t begin, end;
    bool isEmpty() const { return begin == end; }
  };

  explicit Pattern(std::string_view pattern);  // throws for a set without its closing bracket
  std::optional<Match> find(std::string_view text, std::size_t from = 0) const;  // the leftmost

  using Bytes = std::bitset<256>;
  static Bytes setOf(std::string_view body);  // what may stand between the brackets of a set

 private:
  enum class Repeat { Once, Optional, Longest, Shortest };
  struct Item {
    Bytes bytes;
    Repeat repeat;
  };
  std::optional<std::size_t> matchFrom(std::size_t item, std::string_view text, std::size_t at) const;

  std::vector<Item> _items;
  bool _atStart = false, _atEnd = false;
};
