#include "localization_tools/Reports.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/game_table/PatchInfo.h"

namespace localization_tools {

namespace {

std::map<std::string, std::string> fieldsOf(const TableSummary& table, std::string btnName) {
  return {{"btnName", std::move(btnName)},
          {"totalRows", std::to_string(table.totalRows)},
          {"totalTranslations", std::to_string(table.totalTranslations)},
          {"supportedLocales", table.supportedLocales},
          {"unsupportedLocales", table.unsupportedLocales}};
}

}  // namespace

void Reports::buttonPressed(const std::string& btnName, const std::string& status) const {
  send("buttonPressed", {{"btnName", btnName}, {"status", status}});
}

void Reports::toolOpened() const { send("toolOpened", {{"method", "1"}}); }

void Reports::uploaded(const PatchInfo& patchInfo, const std::string& btnName) const {
  Fields fields = fieldsOf(patchInfo.summary, btnName);
  fields["numChangedTranslations"] = std::to_string(patchInfo.numChangedTranslations);
  fields["numRemovedTranslations"] = std::to_string(patchInfo.numRemovedTranslations);
  fields["numAddedTranslations"] = std::to_string(patchInfo.numAddedTranslations);
  fields["addedSupportedLanguages"] = patchInfo.summary.newLanguages;
  send("logLocalizationPerfStats", std::move(fields));
}

void Reports::downloaded(const TableSummary& table) const {
  send("logLocalizationPerfStats", fieldsOf(table, "download"));
}

void Reports::send(const std::string& event, Fields fields) const {
  engine::Host& host = engine::current().host();
  fields["uid"] = std::to_string(_userId);
  fields["gameId"] = host.game.universeId.get();
  fields["placeId"] = host.game.placeId.get();
  host.analytics.eventLater("forgewell", "localizationPlugin", event, std::move(fields));
}

}  // namespace localization_tools
