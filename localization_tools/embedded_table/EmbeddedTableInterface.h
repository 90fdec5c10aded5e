#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "base/Promise.h"

namespace localization_tools {

inline constexpr const char* EXPORT_TOOLTIP = "Export the LocalizationTables in LocalizationService to CSV files";
inline constexpr const char* IMPORT_TOOLTIP = "Import CSV files into the LocalizationTables in LocalizationService";

// What can be done with the localization tables that the place itself holds. Each press is reported with its outcome.
class EmbeddedTableInterface final : public TaskOwner {
 public:
  explicit EmbeddedTableInterface(std::function<std::int64_t()> askUserId) : _askUserId(std::move(askUserId)) {}

  void ToggleTextScraperEnabled() const;  // starts or stops the capture of untranslated text
  void PromptExportToCSVs() const;
  void PromptImportFromCSVs() const;

 private:
  Promise<Done> report(std::string btnName, Promise<Done> prompt) const;

  const std::function<std::int64_t()> _askUserId;
};

std::int64_t userIdFromService();  // of the tool; 0, and counted, outside it

}  // namespace localization_tools
