#pragma once

#include <optional>

#include "loading_screen/BlockAnimation.h"
#include "loading_screen/InfoProvider.h"
#include "loading_screen/MainGui.h"

namespace engine {
class Game;
}

namespace loading_screen {

// The screen over a game that loads. It removes itself when the game asks for it, or some seconds after it has loaded.
class LoadingScript final : public Owner {
 public:
  LoadingScript();

 private:
  void startLoadingAnimation();
  void gameIsLoaded();
  void removeLoadingScreen();

  engine::Game& _game;
  std::optional<InfoProvider> _info;
  std::optional<MainGui> _gui;
  std::optional<BlockAnimation> _blocks;
};

}  // namespace loading_screen
