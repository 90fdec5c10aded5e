#include "host/text_input/TextInputLayer.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Input.h"
#include "host/text_input/KeyboardPanel.h"
#include "host/text_input/TextTools.h"

namespace host {

using namespace vuxel;

namespace {

constexpr int OVER_ALL = 1'000'000;

Element layer(Engine& engine) {
  const bool hasKeyboard = engine::isMobile(engine.host().device.kind);
  return ScreenLayer({DisplayOrder = OVER_ALL, AboveBlur = true},
                     {{"Tools", make<TextTools>({})}, {"Keyboard", hasKeyboard ? make<KeyboardPanel>({}) : nothing}});
}

}  // namespace

TextInputLayer::TextInputLayer(Engine& engine) : _tree(layer(engine), engine.root().ref(), "Device") {
  engine.input().deviceLayer = engine.root().find("Device")->ref();
}

}  // namespace host
