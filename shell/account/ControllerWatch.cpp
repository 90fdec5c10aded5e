#include "shell/account/ControllerWatch.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Input.h"
#include "shell/account/slices.h"
#include "shell/panels/ask.h"
#include "shell/panels/messages.h"

namespace shell {

namespace {

bool isOnWatch() {  // else nobody would tell that it is back
  const engine::Console& console = engine::current().host().console;
  return console.bridge && console.user;
}

}  // namespace

ControllerWatch::ControllerWatch(kelta::Store& store) : _store(store) {
  if (!isOnWatch()) return;
  engine::Host& host = engine::current().host();
  const auto& user = host.console.user;
  listen(user->gamepadRemoved, [this] { lost(); });
  listen(user->gamepadAdded, [this] { _panel = nullptr; });
  listen(user->signedOut, [this](int) { _panel = nullptr; });  // whoever comes next has their own
  const auto told = [this](const std::string& isConnected) { isConnected == "false" ? lost() : _panel.reset(); };
  keep(host.memory.bind("ActiveGamepadConnected", told, true));
}

void ControllerWatch::checkUserConnected() {
  if (isOnWatch() && !engine::current().input().connected(1)) lost();
}

void ControllerWatch::lost() {
  const InputKind last = engine::current().input().lastKind.get();
  const std::string gamertag = _store.state()[slices::Gamer].gamertag;
  if (_panel || gamertag.empty() || (last != InputKind::GamepadButton && last != InputKind::Thumbstick)) return;
  const Message& message = messages::LOST_CONTROLLER;
  const std::string title = "Shell." + std::string(message.title);
  _panel = showPanel(
      _store,
      {.title = title,
       .text = {"Shell." + std::string(message.text), {{"displayName", gamertag}}},
       .picture = "kvrasset://textures/ui/Shell/Icons/AlertIcon.png",
       .level = Level::Controller,
       .message = &message,
       .report = {{"WidgetName", "NoActionOverlay"}, {"Title", title}, {"AlertId", std::to_string(message.number)}}});
}

}  // namespace shell
