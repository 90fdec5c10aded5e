#include "chat/frame/ActionDebug.h"

#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/Local.h"
#include "engine/Tasks.h"

namespace chat {

std::string ActionDebug::AddAction(std::string type, std::string details) {
  if (!_isEnabled) return "DEBUG DISABLED";
  _log.push_back({.type = std::move(type), .details = std::move(details), .startTime = engine::now()});
  updated.fire();
  return std::to_string(_log.size());
}

void ActionDebug::SetActionMutated(const std::string& actionId) { note(actionId, "mutated", &Record::mutatedTime); }
void ActionDebug::FinishAction(const std::string& actionId) { note(actionId, "done", &Record::endTime); }

void ActionDebug::note(const std::string& actionId, const char* status, double Record::*time) {
  if (!_isEnabled) return;
  const std::size_t number = toNumber<std::size_t>(actionId).value_or(0);
  if (number < 1 || number > _log.size()) return engine::current().warn("Couldn't find action with ID " + actionId);
  Record& record = _log[number - 1];
  record.status = status;
  record.*time = engine::now();
  updated.fire();
}

ActionDebug& actionDebug() { return engine::local<ActionDebug>(); }

}  // namespace chat
