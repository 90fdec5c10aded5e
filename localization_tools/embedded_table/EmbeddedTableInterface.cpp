/*
 * Switches text capture and runs the host's prompts for CSV export and import, then reports the
 * outcome. Both prompts go through run and share one flag, so a second prompt started while one is
 * open ends at once and reports nothing. An exception from a prompt becomes a status in the report
 * and does not reach the caller.
 */
#include "localization_tools/embedded_table/EmbeddedTableInterface.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/Reports.h"
#include "localization_tools/Unattended.h"

namespace localization_tools {

namespace {

engine::ToolHost& tool() { return engine::current().host().tool; }

}  // namespace

void EmbeddedTableInterface::ToggleTextScraperEnabled() const {
  // Read before the switch, because the report names the direction of the press.
  const bool isStarting = !tool().capturesText.get();
  tool().capturesText.set(isStarting);
  Reports(_askUserId()).buttonPressed("textCapture", isStarting ? "start" : "stop");
}

void EmbeddedTableInterface::PromptExportToCSVs() { unattended(run("export", &engine::ToolHost::exportTables)); }

void EmbeddedTableInterface::PromptImportFromCSVs() { unattended(run("import", &engine::ToolHost::importTables)); }

Promise<Done> EmbeddedTableInterface::run(std::string btnName, Prompt prompt) {
  if (std::exchange(_isPrompting, true)) co_return Done{};
  std::string status = "success";
  try {
    co_await (tool().*prompt)();
  } catch (const std::exception& failure) {
    // The std::string makes this compare characters; two plain pointers would be compared by
    // address.
    status = failure.what() == std::string(engine::ToolHost::NO_FILE_SELECTED) ? "canceled" : "error";
  }
  // Cleared before the report, so that a report that throws cannot leave both prompts blocked.
  _isPrompting = false;
  Reports(_askUserId()).buttonPressed(btnName, status);
  co_return Done{};
}

std::int64_t userIdFromService() {
  try {
    return tool().askUserId();
  } catch (const Failure&) {
    engine::current().host().analytics.counter("LocalizationTools_ForgewellServiceCalledOutsideForgewell", 1);
    return 0;
  }
}

}  // namespace localization_tools
