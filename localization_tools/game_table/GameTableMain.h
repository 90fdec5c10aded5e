#pragma once

#include "localization_tools/game_table/WebTableInterface.h"

namespace localization_tools {

// What can be done with the cloud table of a game, and with CSV files of it. One lives as long as the plug-in.
class GameTableMain final : public TaskOwner {
 public:
  explicit GameTableMain(std::int64_t userId) : web(userId) {}

  using Table = Shared<engine::LocalizationTable>;
  // What would turn the cloud table into this one. An update never removes anything.
  Promise<Shared<PatchInfo>> ComputeUpdatePatch(UniverseId gameId, Table table) {
    return ComputePatch(gameId, table, false);
  }
  Promise<Shared<PatchInfo>> ComputeReplacePatch(UniverseId gameId, Table table) {
    return ComputePatch(gameId, table, true);
  }

  WebTableInterface web;

 private:
  Promise<Shared<PatchInfo>> ComputePatch(UniverseId gameId, Table newTable, bool includeDeletes);
};

}  // namespace localization_tools
