#include "chat/conversation/gameLinks.h"

#include <algorithm>

#include "common/http/Url.h"
#include "common/text/Text.h"

namespace chat {

std::vector<MessagePart> splitAtGameLinks(std::string_view content) {
  constexpr std::string_view DIGITS = "0123456789", BETWEEN_WORDS = " \t\n\v\f\r*";
  const std::string address = lowered(Url().DOMAIN) + "games";
  const std::string searched = lowered(content);
  std::vector<MessagePart> parts;
  const auto addText = [&](std::size_t begin, std::size_t end) {
    const std::string_view text = content.substr(begin, end - begin);
    if (!TextUtility::Trim(text).empty()) parts.push_back({.text = std::string(text)});
  };
  std::size_t rest = 0;
  for (std::size_t link = 0, end = 0; (link = searched.find(address, end)) != std::string::npos;) {
    end = std::min(searched.find_first_of(BETWEEN_WORDS, link), searched.size());
    const std::size_t id = searched.find_first_of(DIGITS, link + address.size());
    if (id >= end) continue;  // to no game
    const std::size_t idEnd = std::min(searched.find_first_not_of(DIGITS, id), end);
    addText(rest, std::max(searched.find_last_of(BETWEEN_WORDS, link) + 1, rest));
    parts.push_back({.placeId = PlaceId(std::string(content.substr(id, idEnd - id)))});
    rest = end;
  }
  addText(rest, content.size());
  return parts;
}

}  // namespace chat
