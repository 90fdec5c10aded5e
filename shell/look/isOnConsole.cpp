#include "shell/look/isOnConsole.h"

#include "engine/Engine.h"
#include "engine/Host.h"

namespace shell {

bool isOnConsole() {
  const engine::Device& device = engine::current().host().device;
  return device.kind != engine::Platform::Windows && !device.tool;
}

}  // namespace shell
