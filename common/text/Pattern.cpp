/*
 * Compiles a small text pattern into a list of items, each a set of accepted bytes with a repeat,
 * and matches that list by backtracking. The constructor does all the parsing, so a search only
 * tests bits. find tries one start after another, and matchFrom recurses through the items from
 * there. Everything works on bytes, so a character of several bytes in UTF-8 counts as several.
 */
#include "common/text/Pattern.h"

#include "base/Error.h"
#include "base/Text.h"

namespace {

using Bytes = Pattern::Bytes;

// Asks the test about all 256 byte values. Those from 128 up may arrive as negative chars, so a
// test has to cope with them.
template <class Test>
Bytes bytesWhere(Test test) {
  Bytes bytes;
  for (std::size_t i = 0; i < bytes.size(); ++i) bytes[i] = test(static_cast<char>(i));
  return bytes;
}

// The range from tab to carriage return also takes in line feed, vertical tab and form feed.
bool isSpace(char c) { return c == ' ' || (c >= '\t' && c <= '\r'); }
bool isHex(char c) { return isDigit(c) || (toLower(c) >= 'a' && toLower(c) <= 'f'); }

Bytes single(char c) {
  Bytes bytes;
  bytes.set(static_cast<unsigned char>(c));
  return bytes;
}

// A letter without a class, or a punctuation mark, returns from the default case before the
// complement is considered: "%." is just the dot and "%Z" just Z.
Bytes escaped(char c) {  // what follows a "%"
  Bytes bytes;
  switch (toLower(c)) {
    case 'a': bytes = bytesWhere(isLetter); break;
    case 'd': bytes = bytesWhere(isDigit); break;
    case 's': bytes = bytesWhere(isSpace); break;
    case 'w': bytes = bytesWhere(isLetterOrDigit); break;
    case 'x': bytes = bytesWhere(isHex); break;
    default: return single(c);
  }
  // An upper-case class letter gives the complement: "%D" accepts every byte but the digits.
  return c == toLower(c) ? bytes : ~bytes;
}

}  // namespace

// Escapes are tried before ranges, so in "%s-x" the minus is an ordinary member. A minus in last
// place is one too, since a range needs three bytes: "a-" holds a and the minus.
Bytes Pattern::setOf(std::string_view body) {
  const bool isComplement = body.starts_with('^');
  if (isComplement) body.remove_prefix(1);
  Bytes bytes;
  while (!body.empty()) {
    if (body[0] == '%' && body.size() > 1) {
      bytes |= escaped(body[1]);
      body.remove_prefix(2);
    } else if (body.size() > 2 && body[1] == '-') {
      const char low = body[0], high = body[2];
      bytes |= bytesWhere([&](char c) {
        // Compared as unsigned, since a signed char would put bytes from 128 up below the ASCII
        // ones and break ranges that reach them.
        return static_cast<unsigned char>(c) >= static_cast<unsigned char>(low) &&
               static_cast<unsigned char>(c) <= static_cast<unsigned char>(high);
      });
      body.remove_prefix(3);
    } else {
      bytes |= single(body[0]);
      body.remove_prefix(1);
    }
  }
  return isComplement ? ~bytes : bytes;
}

// Each round takes one item and the repeat sign after it off the front of the pattern.
Pattern::Pattern(std::string_view pattern) {
  _atStart = pattern.starts_with('^');
  if (_atStart) pattern.remove_prefix(1);
  while (!pattern.empty()) {
    // Only a "$" that is the whole remaining pattern anchors the end; an earlier one is matched as
    // a plain character.
    if (pattern == "$") {
      _atEnd = true;
      return;
    }
    const char first = pattern[0];
    pattern.remove_prefix(1);
    // Since the parenthesis is skipped before repeats are read, a repeat sign right after it
    // starts an item of its own: "(ab)*" looks for the text "ab*".
    if (first == '(' || first == ')') continue;

    Item item{single(first), Repeat::Once};
    if (first == '.') {
      item.bytes.set();
    } else if (first == '%' && !pattern.empty()) {
      item.bytes = escaped(pattern[0]);
      pattern.remove_prefix(1);
    } else if (first == '[') {
      // A bracket right after the opening one belongs to the set.
      std::size_t end = pattern.starts_with('^') ? 2 : 1;
      while (end < pattern.size() && pattern[end] != ']') end += pattern[end] == '%' ? 2 : 1;
      // The scan steps over an escaped bracket and may land past the end, hence >=. "[]" also
      // throws, as its bracket belongs to the set.
      if (end >= pattern.size()) throw Error("A set of the pattern lacks its closing bracket");
      item.bytes = setOf(pattern.substr(0, end));
      pattern.remove_prefix(end + 1);
    }
    constexpr std::string_view REPEATS = "?*-+";
    const std::size_t repeat = pattern.empty() ? std::string_view::npos : REPEATS.find(pattern[0]);
    if (repeat != std::string_view::npos) {
      pattern.remove_prefix(1);
      // "%s+" thus becomes two items, one space and then the longest run of further ones.
      if (repeat == 3) _items.push_back(item);  // one or more: once, then any number
      item.repeat = std::array{Repeat::Optional, Repeat::Longest, Repeat::Shortest, Repeat::Longest}[repeat];
    }
    _items.push_back(item);
  }
}

// The start may equal the text's length, so an empty match at the very end is found. With "^" only
// `from` itself is tried, which need not be the start of the text.
std::optional<Pattern::Match> Pattern::find(std::string_view text, std::size_t from) const {
  for (std::size_t begin = from; begin <= text.size(); ++begin) {
    if (const auto end = matchFrom(0, text, begin)) return Match{begin, *end};
    if (_atStart) break;
  }
  return {};
}

// Recursion is as deep as the pattern is long, whatever the text.
std::optional<std::size_t> Pattern::matchFrom(std::size_t item, std::string_view text, std::size_t at) const {
  // All items are matched. Where "$" demands the end and it isn't reached, the empty result sends
  // the callers back to their other choices.
  if (item == _items.size()) return !_atEnd || at == text.size() ? std::optional(at) : std::nullopt;
  const auto fits = [&](std::size_t place) {
    return place < text.size() && _items[item].bytes[static_cast<unsigned char>(text[place])];
  };
  switch (_items[item].repeat) {
    case Repeat::Once: return fits(at) ? matchFrom(item + 1, text, at + 1) : std::nullopt;
    case Repeat::Optional:
      // Taking the byte is preferred; skipping the item is tried only when the rest fails after
      // it.
      if (fits(at)) {
        if (const auto end = matchFrom(item + 1, text, at + 1)) return end;
      }
      return matchFrom(item + 1, text, at);
    case Repeat::Shortest:
      while (true) {
        // The rest is tried before each further byte is taken, which keeps the run as short as
        // possible.
        if (const auto end = matchFrom(item + 1, text, at)) return end;
        if (!fits(at)) return {};
        ++at;
      }
    case Repeat::Longest: break;
  }
  // Takes the whole run, then gives back a byte at a time until the rest fits. For "a*ab" on "aab"
  // it takes both a's, fails, gives one back, and "ab" matches up to 3.
  std::size_t end = at;
  while (fits(end)) ++end;
  while (true) {
    if (const auto rest = matchFrom(item + 1, text, end)) return rest;
    if (end == at) return {};
    --end;
  }
}
