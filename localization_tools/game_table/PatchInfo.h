#pragma once

#include <string>
#include <vector>

#include "localization_tools/game_table/Conversion.h"

namespace localization_tools {

struct Patch {
  std::string name;  // of the table
  std::vector<WebEntry> entries;
};

// What turns one table into another, and how much that is.
struct PatchInfo {
  int numAddedTranslations = 0, numChangedTranslations = 0, numRemovedTranslations = 0;
  int numAddedEntries = 0, numRemovedEntries = 0, numChangedExamples = 0;
  Patch patch;
  bool includeDeletes = false;  // a replace; else an update
  TableSummary summary;         // of the new table
};

// An update (`includeDeletes` off) never removes anything. A replace also removes what the new table lacks, but no
// examples when it has no column for them (`hasExamples` off). Entries that differ in line ends alone are the same.
PatchInfo DiffTables(std::string tableName, const std::vector<WebEntry>& originalTableData,
                     std::vector<WebEntry> newTableData, bool includeDeletes, bool hasExamples = true);

// What turns one entry into the other; its counts are added to the patch's.
WebEntry MakePatchEntryToChangeRow(const WebEntry& originalEntry, const WebEntry& newEntry, PatchInfo& patchInfo,
                                   bool includeDeletes, bool hasExamples);

// Patches within both limits (1 or more) which together, in order, are the given one. A row cut in two goes on in the
// next.
std::vector<Patch> SplitByLimits(const Patch& patch, int maxRows, int maxTranslations);

std::string toJson(const Patch& patch);  // as the service takes it

}  // namespace localization_tools
