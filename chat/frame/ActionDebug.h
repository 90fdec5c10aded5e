#pragma once

#include <string>
#include <vector>

#include "base/Signal.h"
#include "common/configuration/Config.h"

namespace chat {

// Actions that a developer traces through the store, for the DebugOverlay.
class ActionDebug {
 public:
  struct Record {
    std::string type, details;
    std::string status = "pending";                      // then "mutated" and "done"
    double startTime = 0, mutatedTime = 0, endTime = 0;  // on the game clock; 0: not yet
  };

  void SetEnabled(bool isEnabled) { _isEnabled = isEnabled; }
  // Gives the id for the other two; while it is off, nothing is noted.
  std::string AddAction(std::string type, std::string details = "<function>");
  void SetActionMutated(const std::string& actionId);
  void FinishAction(const std::string& actionId);
  const std::vector<Record>& log() const { return _log; }  // the oldest first

  Signal<> updated;

 private:
  void note(const std::string& actionId, const char* status, double Record::*time);

  bool _isEnabled = Config::UniChat::Debug;
  std::vector<Record> _log;
};

ActionDebug& actionDebug();  // of this run

}  // namespace chat
