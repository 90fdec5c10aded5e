/*
 * Works out what would turn a game's cloud table into a new one. ComputePatch gathers the
 * languages and the cloud table from the web and then leaves the comparison to a background task,
 * which converts both tables to the service's form and diffs them.
 */
#include "localization_tools/game_table/GameTableMain.h"

#include "engine/Background.h"

namespace localization_tools {

namespace {

Shared<PatchInfo> compare(const engine::LocalizationTable& cloudTable, const engine::LocalizationTable& newTable,
                          const LanguageTable& allLanguages, const LanguageSet& gameLanguages, bool includeDeletes) {
  const ConversionInfo current = KvrEntriesToWebEntries(cloudTable.entries, allLanguages);
  // Only this side gets the game's languages, so new languages are looked for in the new table
  // alone.
  ConversionInfo wanted = KvrEntriesToWebEntries(newTable.entries, allLanguages, &gameLanguages);
  PatchInfo patchInfo = DiffTables("MyLocalizationTable", current.entries, std::move(wanted.entries), includeDeletes,
                                   newTable.hasExamples);
  // The entries were moved out above, but the summary is a separate member and still whole; it
  // describes the new table, not the cloud one.
  patchInfo.summary = std::move(wanted.summary);
  return share(std::move(patchInfo));
}

}  // namespace

Promise<Shared<PatchInfo>> GameTableMain::ComputePatch(UniverseId gameId, Table newTable, bool includeDeletes) {
  // Both calls are made before the first co_await, so the second need not wait for the first
  // answer.
  const auto allLanguagesAsked = web.GetAllSupportedLanguages();
  const auto gameLanguagesAsked = web.GetGameSupportedLanguages(gameId);
  const auto allLanguages = co_await allLanguagesAsked;
  const auto gameLanguages = co_await gameLanguagesAsked;
  const auto cloudTable = co_await web.DownloadGameTable(gameId);
  co_return co_await engine::inBackground(
      [=] { return compare(*cloudTable, *newTable, *allLanguages, *gameLanguages, includeDeletes); });
}

}  // namespace localization_tools
