/*
 * Copies a table field into a string, turning each written "\n" into a line break.
 */
#include "site/readRecords.h"

namespace site {

void readField(std::string_view field, std::string& text) {
  text = field;
  for (std::size_t at = text.find("\\n"); at != std::string::npos; at = text.find("\\n", at)) text.replace(at, 2, "\n");
}

}  // namespace site
