#include "app/game_details/outsideLinks.h"

#include <algorithm>
#include <string>

#include "base/Text.h"

bool app::isWebAddress(std::string_view address) {
  const std::string scheme = lowered(address.substr(0, std::min(address.find_first_of(":/?#"), address.size())));
  const bool hasScheme = address.size() > scheme.size() && address[scheme.size()] == ':';
  return !address.empty() && (!hasScheme || scheme == "http" || scheme == "https");
}
