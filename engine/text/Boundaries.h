#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

namespace engine {

// Byte offsets in a UTF-8 text, in order. The text's end is the last one.
std::vector<std::size_t> clusterEnds(std::string_view text);  // of grapheme clusters
std::vector<std::size_t> lineBreaks(std::string_view text);   // where a new line may begin

struct TextPiece {
  std::size_t begin = 0, end = 0;
  bool isWord = false;  // or what stands between two
};
std::vector<TextPiece> wordsOf(std::string_view text);

std::size_t nextCluster(std::string_view text, std::size_t from);  // where the one that begins there ends
std::size_t previousCluster(std::string_view text, std::size_t from);

}  // namespace engine
