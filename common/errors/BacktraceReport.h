#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Json.h"

// A crash report: the document that the crash-report service takes.
class BacktraceReport {
 public:
  BacktraceReport();  // the required members
  explicit BacktraceReport(Json document) : _document(std::move(document)) {}
  static BacktraceReport fromMessageAndStack(const std::string& errorMessage, std::string_view errorStack);

  const Json& document() const { return _document; }
  std::optional<std::string> validate() const;  // nothing: valid

  void addAttributes(const Json& newAttributes);  // a record; new values win
  void addAnnotations(const Json& newAnnotations);
  void addStackToThread(const Json& stack, const std::string& threadName);  // a list of frames
  void addStackToMainThread(const Json& stack);

  static std::optional<std::string> IAttributes(const Json& value);  // problems of the two maps; null is valid
  static std::optional<std::string> IAnnotations(const Json& value);

 private:
  void join(const char* member, const Json& added);
  Json _document;
};

struct ProcessedStack {
  Json frames = Json::List();     // {line, funcName, sourceCode}
  Json sources = Json::record();  // source number -> {path}
};
ProcessedStack ProcessErrorStack(std::string_view errorStack);
