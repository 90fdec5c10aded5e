#include "loading_screen/LoadingScript.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/motion/Tween.h"

namespace loading_screen {

LoadingScript::LoadingScript() : _game(engine::current().host().game) {
  _info.emplace();
  _gui.emplace(*_info);
  listen(_info->changed, [this] { _gui->showGameInfo(); });
  _info->run(_info->LoadAssets());

  listen(engine::current().renderStep, [this](double) { _gui->showCounts(_game); });
  listen(_game.error.changed, [this] { _gui->showError(_game.error.get()); });
  _gui->showError(_game.error.get());

  listen(_game.removeLoadingScreen, [this] { removeLoadingScreen(); });
  if (_game.loadingScreenRemoved.get()) {
    removeLoadingScreen();
  } else if (_game.loaded.get()) {
    gameIsLoaded();
  } else {
    listen(_game.loaded.changed, [this] { gameIsLoaded(); });
    startLoadingAnimation();
  }
}

void LoadingScript::startLoadingAnimation() {
  tween(_gui->backgroundThumbnail(), {Position = Length2()}, 20, Easing::Linear);
  _blocks.emplace(*_gui->bottomBar());
}

void LoadingScript::gameIsLoaded() {
  constexpr double forceRemovalTime = 5;
  if (_game.loadingScreenRemoved.get()) return removeLoadingScreen();
  after(forceRemovalTime, [this] { removeLoadingScreen(); });
}

void LoadingScript::removeLoadingScreen() {
  endWork();
  _blocks.reset();
  _gui.reset();
  _info.reset();
}

}  // namespace loading_screen
