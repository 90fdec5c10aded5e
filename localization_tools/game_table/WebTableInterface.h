#pragma once

#include <cstdint>
#include <string>

#include "common/Ids.h"
#include "engine/web/Web.h"
#include "localization_tools/game_table/PatchInfo.h"

namespace localization_tools {

// The cloud localization tables of games. Each failure is a Failure with a short text for the creator; what else is
// known of it is printed as a warning.
class WebTableInterface final : public TaskOwner {
 public:
  explicit WebTableInterface(std::int64_t forgewellUserId);  // who owns the tables that it creates

  // Resolves once every part is stored. What was accepted before a failure stays. Once no server answers, no more parts
  // are sent.
  Promise<Done> UploadPatch(UniverseId gameId, Shared<PatchInfo> patchInfo);
  Promise<Shared<engine::LocalizationTable>> DownloadGameTable(UniverseId gameId);
  Promise<Done> CheckTableAvailability(UniverseId gameId);  // rejects when the user cannot edit it
  Promise<Shared<LanguageTable>> GetAllSupportedLanguages();
  Promise<Shared<LanguageSet>> GetGameSupportedLanguages(UniverseId gameId);
  void RequestAssetGeneration(UniverseId gameId);

 private:
  struct Answer;
  Promise<Shared<Answer>> ask(std::string method, std::string url, std::string body = {});
  Promise<std::string> tableIdOf(UniverseId gameId);  // found or created
  Promise<Done> AddLanguageToGameId(UniverseId gameId, LanguageSet languages);
  Promise<Done> uploadChunk(std::string url, std::string chunk);

  const std::int64_t _forgewellUserId;
  const std::string _internationalization, _tables, _roles, _locale;  // the services' addresses
  const int _maxRows, _maxTranslations;                               // of one chunk
  UniverseId _currentGameId;
  std::string _currentTableId;  // empty: none known yet
};

}  // namespace localization_tools
