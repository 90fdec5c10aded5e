#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>

#include "common/errors/BacktraceReport.h"
#include "common/errors/ErrorQueue.h"

// Sends crash reports, and asks for no answer. An error that keeps coming fills one report, which tells how often.
class BacktraceReporter {
 public:
  struct Options {
    std::string token;  // from configuration; it becomes part of the report's address, which is never printed
    std::function<BacktraceReport(BacktraceReport)> processErrorReportMethod = {};
    ErrorQueueOptions queueOptions = {};
  };
  using Changes = std::map<std::string, std::optional<Json>>;  // nothing removes the key

  explicit BacktraceReporter(Options options);

  // Tells whether the request was started.
  bool reportErrorImmediately(const std::string& errorMessage, const std::string& errorStack);
  void reportErrorDeferred(const std::string& errorMessage, const std::string& errorStack);
  bool sendErrorReport(const BacktraceReport& report);
  void reportAllErrors();

  void updateSharedAttributes(const Changes& newAttributes);  // of every report made from now on
  void updateSharedAnnotations(const Changes& newAnnotations);

  void stop();  // sends what is queued, then falls silent for good

 private:
  BacktraceReport reportOf(const std::string& errorMessage, const std::string& errorStack) const;

  std::string _reportUrl;
  std::function<BacktraceReport(BacktraceReport)> _processErrorReportMethod;
  Json _sharedAttributes = Json::record(), _sharedAnnotations = Json::record();
  bool _isEnabled = true;
  ErrorQueue<std::optional<BacktraceReport>> _errorQueue;
};
