#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "engine/host/ToolHost.h"

namespace localization_tools {

inline constexpr const char* EXPORT_TOOLTIP = "Export the LocalizationTables in LocalizationService to CSV files";
inline constexpr const char* IMPORT_TOOLTIP = "Import CSV files into the LocalizationTables in LocalizationService";

// What can be done with the localization tables that the place itself holds. Each press is reported with its outcome.
class EmbeddedTableInterface final : public TaskOwner {
 public:
  explicit EmbeddedTableInterface(std::function<std::int64_t()> askUserId) : _askUserId(std::move(askUserId)) {}

  void ToggleTextScraperEnabled() const;  // starts or stops the capture of untranslated text
  // Nothing happens while one of the two prompts is open.
  void PromptExportToCSVs();
  void PromptImportFromCSVs();

 private:
  using Prompt = Promise<Done> (engine::ToolHost::*)() const;
  Promise<Done> run(std::string btnName, Prompt prompt);

  const std::function<std::int64_t()> _askUserId;
  bool _isPrompting = false;
};

std::int64_t userIdFromService();  // of the tool; 0, and counted, outside it

}  // namespace localization_tools
