#pragma once

#include <functional>
#include <limits>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "engine/Values.h"

// The pieces between matches of the pattern `separator`; the last of `limit` pieces holds the unsplit rest. An empty
// match splits after each character.
std::vector<std::string> StringSplit(std::string_view input, std::string_view separator = "%s+",
                                     std::size_t limit = std::numeric_limits<std::size_t>::max());

struct Sides {
  bool left = true, right = true;
};
// Without the characters of a set at its ends; `chars` is written as between the brackets of a pattern's set.
std::string_view StringTrim(std::string_view input, std::string_view chars = "%s", Sides sides = {});

// A URL's query by decoded names, each with its values in the order met.
std::map<std::string, std::vector<std::string>> ParseQuery(std::string_view input);

// With a mapper each name holds its last value; one met again also has the list of all its values, under the key that
// the mapper gives or, where it gives nothing, under the name itself.
using QueryValue = std::variant<std::string, std::vector<std::string>>;
using ListKeyMapper = std::function<std::optional<std::string>(const std::string& name)>;
std::map<std::string, QueryValue> ParseQuery(std::string_view input, const ListKeyMapper& listKeyMapper);

// Without the run of one code point at its end. Throws when the text is not valid UTF-8.
std::string_view trimCharacterFromEndString(std::string_view targetString, std::string_view character);

Color Color3FromHex(int hexColor);  // 0xRRGGBB; throws out of range
