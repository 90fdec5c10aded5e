#pragma once

#include <string>

#include "engine/ObjectRef.h"

namespace engine {
class Game;
}

namespace loading_screen {

class InfoProvider;

// What the loading screen shows, and where it stands on a screen of any size.
class MainGui {
 public:
  explicit MainGui(const InfoProvider& info);
  ~MainGui();
  MainGui(const MainGui&) = delete;
  MainGui& operator=(const MainGui&) = delete;

  void showGameInfo();  // the thumbnail and the names, as far as they are known
  void showCounts(const engine::Game& game);
  void showError(const std::string& message);  // "": none

  const ObjectRef& backgroundThumbnail() const { return _backgroundThumbnail; }
  const ObjectRef& bottomBar() const { return _bottomBar; }

 private:
  ObjectRef GenerateMain() const;
  void RecalculateSizes();
  void RecalculateTextSize();

  const InfoProvider& _info;
  struct Slot : ObjectRef {  // filled by the object that is made with it
    Slot() : ObjectRef(slot()) {}
  };
  const Slot _backgroundThumbnail, _closeButton, _errorFrame, _errorText;
  const Slot _thumbnailContainer, _thumbnail;
  const Slot _loadingInfoContainer, _instancesValue, _bricksValue, _connectorsValue, _voxelsValue;
  const Slot _bottomBar, _bottomBarActual, _textContainer, _onYourWay, _gameName, _creatorNamePrefix, _creatorName;
  const ObjectRef _currScreenGui;
};

}  // namespace loading_screen
