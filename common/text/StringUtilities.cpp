/*
 * Splits and trims text by patterns, reads URL queries into maps, and turns a number into a
 * colour. Splitting searches with a Pattern, and trimming borrows only the byte set that Pattern
 * makes from a bracket body. Both forms of ParseQuery get their decoded pairs from eachPair and
 * differ in how they store a repeated name. The trimming functions return views into their input,
 * which must outlive the result.
 */
#include "common/text/StringUtilities.h"

#include "base/Error.h"
#include "base/Text.h"
#include "base/Utf8.h"
#include "common/text/Pattern.h"

namespace {

// Undoes URL encoding: "a%20b+c" becomes "a b c". A "%" without two hex digits after it stays as
// it is. The minus is ruled out by hand because std::from_chars would read "-1" as a number.
std::string decoded(std::string_view text) {
  std::string out;
  for (std::size_t i = 0; i < text.size(); ++i) {
    int byte = 0;
    const char* const digits = text.data() + i + 1;
    if (text[i] == '+') {
      out += ' ';
    } else if (text[i] == '%' && i + 2 < text.size() && digits[0] != '-' &&
               std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
      out += static_cast<char>(byte);
      i += 2;
    } else {
      out += text[i];
    }
  }
  return out;
}

// Cuts at "&" or ";" and decodes only afterwards, so an encoded "%26" or "%3D" stays inside its
// name or value. Empty pairs are skipped, and a name without "=" gets an empty value.
template <class Take>
void eachPair(std::string_view query, Take take) {
  while (!query.empty()) {
    const std::size_t end = std::min(query.find_first_of("&;"), query.size());
    const std::string_view pair = query.substr(0, end);
    query.remove_prefix(std::min(end + 1, query.size()));
    if (pair.empty()) continue;
    const std::size_t equals = std::min(pair.find('='), pair.size());
    std::string_view value = pair.substr(std::min(equals + 1, pair.size()));
    value = value.substr(0, value.find('='));  // a second "=" ends the value
    take(decoded(pair.substr(0, equals)), decoded(value));
  }
}

}  // namespace

std::vector<std::string> StringSplit(std::string_view input, std::string_view separator, std::size_t limit) {
  const Pattern pattern(separator);
  // A separator that can match nothing gives no pieces for an empty input; any other gives one
  // empty piece.
  if (input.empty()) return pattern.find("") ? std::vector<std::string>() : std::vector<std::string>{""};
  std::vector<std::string> pieces;
  while (!input.empty()) {
    // With a limit of 2, "a b c" gives "a" and "b c". Limits of 0 and 1 both leave the input
    // whole.
    auto match = limit > pieces.size() + 1 ? pattern.find(input) : std::nullopt;
    // An empty match at the front would remove nothing and the loop would not end, so the search
    // moves on by one byte: an empty separator splits "abc" into "a", "b" and "c".
    if (match && match->end == 0) match = pattern.find(input, 1);
    if (!match) {
      pieces.emplace_back(input);
      return pieces;
    }
    pieces.emplace_back(input.substr(0, match->begin));
    input.remove_prefix(match->end);
    // A separator at the very end leaves an empty last piece: "a," split at "," gives "a" and "".
    if (input.empty() && !match->isEmpty()) pieces.emplace_back();
  }
  return pieces;
}

std::string_view StringTrim(std::string_view input, std::string_view chars, Sides sides) {
  if (chars.empty()) return input;
  const Pattern::Bytes dropped = Pattern::setOf(chars);
  const auto isDropped = [&](char c) { return dropped[static_cast<unsigned char>(c)]; };
  if (sides.left) {
    while (!input.empty() && isDropped(input.front())) input.remove_prefix(1);
  }
  if (sides.right) {
    while (!input.empty() && isDropped(input.back())) input.remove_suffix(1);
  }
  return input;
}

std::map<std::string, std::vector<std::string>> ParseQuery(std::string_view input) {
  std::map<std::string, std::vector<std::string>> query;
  eachPair(input, [&](std::string name, std::string value) { query[std::move(name)].push_back(std::move(value)); });
  return query;
}

// Suppose the mapper turns "a" into "list": "a=1&a=2&a=3" then ends with "a" holding "3" and
// "list" holding 1, 2 and 3. The mapper is asked only from a name's second appearance on.
std::map<std::string, QueryValue> ParseQuery(std::string_view input, const ListKeyMapper& listKeyMapper) {
  std::map<std::string, QueryValue> query;
  eachPair(input, [&](const std::string& name, const std::string& value) {
    const auto known = query.find(name);
    if (known == query.end()) {
      query.emplace(name, value);
      return;
    }
    const std::string listKey = listKeyMapper(name).value_or(name);
    // Inserting into a std::map leaves `known` valid, which the lines below rely on.
    QueryValue& entry = query[listKey];
    if (!std::holds_alternative<std::vector<std::string>>(entry)) {
      // Without a mapped key, `entry` and `known->second` are the same variant, so the first value
      // is copied into the new list before the assignment replaces it.
      const auto* const first = std::get_if<std::string>(&known->second);
      entry = first ? std::vector<std::string>{*first} : std::vector<std::string>();
    }
    std::get<std::vector<std::string>>(entry).push_back(value);
    if (listKey != name) known->second = value;
  });
  return query;
}

// An empty `character` is tested for in the loop because every text ends with it and the loop
// would never stop.
std::string_view trimCharacterFromEndString(std::string_view targetString, std::string_view character) {
  if (!isValidUtf8(targetString)) throw Error("The text is not valid UTF-8");
  while (!character.empty() && targetString.ends_with(character)) targetString.remove_suffix(character.size());
  return targetString;
}

Color Color3FromHex(int hexColor) {
  if (hexColor < 0 || hexColor > 0xFFFFFF) throw Error("RgbFromHex: Out of range");
  // The range check makes a mask for red unnecessary. 0xFF8000 gives 255, 128 and 0.
  return rgb(hexColor >> 16, (hexColor >> 8) & 0xFF, hexColor & 0xFF);
}
