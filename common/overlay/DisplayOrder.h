#pragma once

namespace Constants::DisplayOrder {  // of screen layers: the higher lies above
inline constexpr int BottomBar = 10, ContextualListMenu = 11, CentralOverlay = 12, Toast = 13,
                     AntiAddictionPrompt = 100, AutoUpgradePrompt = 101;
}
