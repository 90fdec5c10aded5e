#pragma once

#include <string>
#include <string_view>

#include "engine/host/ToolHost.h"

namespace host {

// A localization table as a CSV file: "Key", "Source", "Context", "Example", and a column for each locale. An empty
// cell is no translation. Throws a Failure that names what is wrong, and the line.
engine::LocalizationTable readCsv(std::string_view text);
std::string writeCsv(const engine::LocalizationTable& table);

}  // namespace host
