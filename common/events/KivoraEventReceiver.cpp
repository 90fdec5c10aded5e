#include "common/events/KivoraEventReceiver.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/loggard/Logging.h"

namespace {

Json recordOf(const std::string& eventNamespace, const std::string& detail) {
  if (detail.empty()) return Json::record();
  try {
    if (Json record = Json::parse(detail); record.isRecord()) return record;
  } catch (const JsonError&) {
  }
  Logging::warn("A host event of " + eventNamespace + " has no readable detail");
  return Json();
}

}  // namespace

Connection observeEvent(std::string eventNamespace, std::function<void(const Json&, const std::string&)> callback) {
  return engine::current().host().native.event.connect(
      [eventNamespace = std::move(eventNamespace), callback = std::move(callback)](
          const std::string& space, const std::string& detailType, const std::string& detail) {
        if (space != eventNamespace) return;
        if (const Json record = recordOf(eventNamespace, detail); record.isRecord()) callback(record, detailType);
      });
}
