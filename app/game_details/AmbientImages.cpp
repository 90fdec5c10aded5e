#include "app/game_details/AmbientImages.h"

#include <map>
#include <string>

namespace app {

const AppTheme::AmbientImage& getAmbientImageWithGameGenre(std::string_view genre) {
  static const std::map<std::string, AppTheme::AmbientImage, std::less<>> IMAGES = {{"General", {}}};
  const auto found = IMAGES.find(genre);
  return found == IMAGES.end() ? IMAGES.at("General") : found->second;
}

}  // namespace app
