#include "site/readRecords.h"

#include "base/Text.h"

namespace site {

void readField(std::string_view field, std::string& text) {
  text = field;
  for (std::size_t at = text.find("\\n"); at != std::string::npos; at = text.find("\\n", at)) text.replace(at, 2, "\n");
}

void readField(std::string_view field, std::vector<std::string>& words) {
  for (const std::string_view word : split(field, " ")) words.emplace_back(word);
}

}  // namespace site
