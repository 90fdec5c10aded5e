#pragma once

namespace loading_screen {

inline constexpr const char* GAME_BACKGROUND = "kvrasset://textures/loading/loadingTexture.png";
inline constexpr const char* BACKGROUND_THUMBNAIL_VIGNETTE = "kvrasset://textures/loading/loadingvignette.png";
inline constexpr const char* KIVORA_LOGO_256 = "kvrasset://textures/loading/kivoralogo.png";
inline constexpr const char* CLOSE_BUTTON = "kvrasset://textures/ui/CloseButton.png";

}  // namespace loading_screen
