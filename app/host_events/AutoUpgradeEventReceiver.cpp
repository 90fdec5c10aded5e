#include "app/host_events/AutoUpgradeEventReceiver.h"

#include "app/prompts/AutoUpgradePrompt.h"
#include "common/configuration/Features.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/kelta/Store.h"

namespace app {

AutoUpgradeEventReceiver::AutoUpgradeEventReceiver(kelta::Store& store) {
  if (!flags::EnableAutoUpgradeDev()) return;
  const char* const key = "AutoUpgradeConfirm";
  engine::Memory& memory = engine::current().host().memory;
  const auto ask = [&store, &memory, key](const std::string& value) {
    const bool isOpen = store.state()[slices::CentralOverlay].type == OverlayType::AutoUpgradePrompt;
    if (!isOpen && (value == "Force" || value == "Idle")) {
      AutoUpgradeArguments arguments;
      arguments.isForced = value == "Force";
      store.dispatch(actions::SetCentralOverlay{OverlayType::AutoUpgradePrompt, share(std::move(arguments))});
    }
    memory.remove(key);
  };
  keep(memory.bind(key, ask, true));
}

}  // namespace app
