#include "common/errors/BacktraceReporter.h"

#include "common/configuration/Features.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/web/Web.h"

namespace {

bool isInDevelopment() { return engine::current().host().device.inTool(); }

// The old map with the changes, or unchanged where the outcome would be invalid.
void change(Json& shared, const BacktraceReporter::Changes& changes,
            std::optional<std::string> (*problemOf)(const Json&)) {
  Json joined = Json::record();
  for (const auto& [key, value] : shared.members()) {
    if (!changes.contains(key)) joined.set(key, value);
  }
  for (const auto& [key, value] : changes) {
    if (value) joined.set(key, *value);
  }
  if (const auto problem = problemOf(joined)) {
    if (isInDevelopment()) throw Error(*problem);
    return;
  }
  shared = std::move(joined);
}

}  // namespace

BacktraceReporter::BacktraceReporter(Options options)
    : _reportUrl(flags::ErrorUploadToBacktraceBaseUrl() + "token=" + options.token + "&format=json"),
      _processErrorReportMethod(std::move(options.processErrorReportMethod)),
      _errorQueue(
          [this](const std::string&, const std::optional<BacktraceReport>& first, int errorCount) {
            BacktraceReport report = *first;
            report.addAttributes(Json::record({{"ErrorCount", errorCount}}));
            sendErrorReport(report);
          },
          options.queueOptions) {
  _errorQueue.startTimer();
}

BacktraceReport BacktraceReporter::reportOf(const std::string& errorMessage, const std::string& errorStack) const {
  BacktraceReport report = BacktraceReport::fromMessageAndStack(errorMessage, errorStack);
  report.addAttributes(_sharedAttributes);
  report.addAnnotations(_sharedAnnotations);
  return _processErrorReportMethod ? _processErrorReportMethod(std::move(report)) : report;
}

bool BacktraceReporter::sendErrorReport(const BacktraceReport& report) {
  if (!_isEnabled) return false;
  if (isInDevelopment()) {  // slow, and the service may accept what fails it
    if (const auto problem = report.validate()) throw Error(*problem);
  }
  std::string body;
  try {
    body = report.document().dump();
  } catch (const JsonError&) {
    engine::current().warn("Cannot convert report to Json");
    return false;
  }
  try {
    engine::current()
        .web()
        .request({.Url = _reportUrl,
                  .Method = "POST",
                  .Body = std::move(body),
                  .Headers = {{"Content-Type", "application/json"}},
                  .sensitive = true})
        .start([](bool, const HttpReply&) {});
    return true;
  } catch (const Error&) {
    return false;
  }
}

bool BacktraceReporter::reportErrorImmediately(const std::string& errorMessage, const std::string& errorStack) {
  return _isEnabled && sendErrorReport(reportOf(errorMessage, errorStack));
}

void BacktraceReporter::reportErrorDeferred(const std::string& errorMessage, const std::string& errorStack) {
  if (!_isEnabled) return;
  const std::string key = errorMessage + " | " + errorStack;
  // Repeats only count: their document is never made.
  _errorQueue.addError(key,
                       _errorQueue.hasError(key) ? std::nullopt : std::optional(reportOf(errorMessage, errorStack)));
}

void BacktraceReporter::reportAllErrors() {
  if (_isEnabled) _errorQueue.reportAllErrors();
}

void BacktraceReporter::updateSharedAttributes(const Changes& newAttributes) {
  change(_sharedAttributes, newAttributes, BacktraceReport::IAttributes);
}

void BacktraceReporter::updateSharedAnnotations(const Changes& newAnnotations) {
  change(_sharedAnnotations, newAnnotations, BacktraceReport::IAnnotations);
}

void BacktraceReporter::stop() {
  guarded([this] { reportAllErrors(); });
  _errorQueue.stopTimer();
  _isEnabled = false;
}
