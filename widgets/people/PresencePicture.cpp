#include "widgets/people/PresencePicture.h"

namespace widgets {

std::string presencePicture(std::optional<PresenceType> presence, double size) {
  if (presence.value_or(PresenceType::OFFLINE) == PresenceType::OFFLINE) return {};
  std::string picture = "kvrasset://textures/ui/UniChat/graphic/";
  picture += presence == PresenceType::ONLINE    ? "gr-indicator-online"
             : presence == PresenceType::IN_GAME ? "gr-indicator-ingame"
                                                 : "gr-indicator-inforgewell";
  for (const int drawn : {6, 8, 10, 12, 14}) {
    if (size == drawn) picture += "-" + std::to_string(drawn) + "x" + std::to_string(drawn);
  }
  return picture + ".png";
}

}  // namespace widgets
