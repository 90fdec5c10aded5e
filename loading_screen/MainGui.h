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

  const ObjectRef backgroundThumbnail = ObjectRef::slot(), bottomBar = ObjectRef::slot();

 private:
  ObjectRef GenerateMain() const;
  void RecalculateSizes();
  void RecalculateTextSize();

  const InfoProvider& _info;
  const ObjectRef _thumbnailContainer = ObjectRef::slot(), _thumbnail = ObjectRef::slot();
  const ObjectRef _loadingInfoContainer = ObjectRef::slot(), _instancesValue = ObjectRef::slot(),
                  _bricksValue = ObjectRef::slot(), _connectorsValue = ObjectRef::slot(),
                  _voxelsValue = ObjectRef::slot();
  const ObjectRef _bottomBarActual = ObjectRef::slot(), _textContainer = ObjectRef::slot(),
                  _onYourWay = ObjectRef::slot(), _gameName = ObjectRef::slot(), _creatorNamePrefix = ObjectRef::slot(),
                  _creatorName = ObjectRef::slot();
  const ObjectRef _errorFrame = ObjectRef::slot(), _errorText = ObjectRef::slot();
  const ObjectRef _closeButton = ObjectRef::slot();
  const ObjectRef _currScreenGui;
};

}  // namespace loading_screen
