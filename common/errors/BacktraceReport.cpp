/*
 * Builds a crash report as one JSON document and checks it against a fixed shape. A report starts
 * with its required members; fromMessageAndStack adds the message as an attribute and the stack as
 * frames of the main thread, which refer to their sources by number. The add methods don't look at
 * single values; validate does, and returns a problem as text, or nothing for a valid document.
 * The rules answer in the same way, which lets them nest.
 */
#include "common/errors/BacktraceReport.h"

#include "base/Check.h"
#include "engine/Engine.h"
#include "engine/Tasks.h"

namespace {

using check::maybe;
using check::Problem;
using check::Rule;

// Checks a value at any depth and puts the path before the problem. For {"a": [null]} the null
// fails, then the list and the key add their parts: "error when checking key: a - error when
// checking a list - expected a text, number, boolean or table".
Problem annotation(const Json& value) {
  // boolean() yields an optional, so false passes as well as true.
  if (value.isText() || value.isNumber() || value.boolean()) return {};
  for (const Json& item : value.items()) {
    if (auto problem = annotation(item)) return "error when checking a list - " + *problem;
  }
  for (const auto& [key, member] : value.members()) {
    if (auto problem = annotation(member)) return "error when checking key: " + key + " - " + *problem;
  }
  // Empty lists and records are valid; null is not.
  return value.isList() || value.isRecord() ? Problem() : "expected a text, number, boolean or table";
}

const Rule& documentRule() {
  using namespace check;
  // The rules are built once, on the first call, the inner ones before those that use them. A
  // frame's line is a text, which is how ProcessErrorStack delivers it.
  static const Rule FRAME = strictRecord({{"guessed_frame", maybe(boolean())},
                                          {"funcName", maybe(text())},
                                          {"address", maybe(text())},
                                          {"line", maybe(text())},
                                          {"column", maybe(text())},
                                          {"sourceCode", maybe(text())},
                                          {"library", maybe(text())},
                                          {"debug_identifier", maybe(text())},
                                          {"faulted", maybe(boolean())},
                                          {"registers", maybe(mapOf(oneOf({text(), number()})))}});
  static const Rule THREAD =
      strictRecord({{"name", maybe(text())}, {"fault", maybe(boolean())}, {"stack", maybe(listOf(FRAME))}});
  static const Rule SOURCE = strictRecord({{"text", maybe(text())},
                                           {"startLine", maybe(number())},
                                           {"startColumn", maybe(number())},
                                           {"startPos", maybe(number())},
                                           {"path", maybe(text())},
                                           {"tabWidth", maybe(number())}});
  static const Rule PERMISSIONS = strictRecord({{"read", boolean()}, {"write", boolean()}, {"exec", boolean()}});
  static const Rule MEMORY = strictRecord(
      {{"start", text()}, {"size", maybe(number())}, {"data", maybe(text())}, {"perms", maybe(PERMISSIONS)}});
  static const Rule MODULE = strictRecord({{"start", text()},
                                           {"size", number()},
                                           {"code_file", maybe(text())},
                                           {"version", maybe(text())},
                                           {"debug_file", maybe(text())},
                                           {"debug_identifier", maybe(text())},
                                           {"debug_file_exists", maybe(boolean())}});
  // The comparison also fails for a value that is no text, since text() is then empty.
  static const Rule MINIDUMP = [](const Json& value) {
    return value.text() == "minidump" ? Problem() : "expected \"minidump\"";
  };
  // Attributes and annotations have no maybe here because their own rules accept null.
  static const Rule DOCUMENT =
      strictRecord({{"uuid", text()},
                    {"timestamp", number()},
                    {"lang", text()},
                    {"langVersion", text()},
                    {"agent", text()},
                    {"agentVersion", text()},
                    {"threads", mapOf(THREAD)},
                    {"mainThread", text()},
                    {"attributes", BacktraceReport::IAttributes},
                    {"annotations", BacktraceReport::IAnnotations},
                    {"symbolication", maybe(MINIDUMP)},
                    {"entryThread", maybe(text())},
                    {"arch", maybe(strictRecord({{"name", text()}, {"registers", mapOf(text())}}))},
                    {"fingerprint", maybe(text())},
                    {"classifiers", maybe(listOf(text()))},
                    {"sourceCode", maybe(mapOf(SOURCE))},
                    {"memory", maybe(listOf(MEMORY))},
                    {"modules", maybe(listOf(MODULE))}});
  return DOCUMENT;
}

std::string_view typeOf(const Json& value) {
  if (value.isNull()) return "nil";
  if (value.isText()) return "string";
  if (value.isNumber()) return "number";
  return value.boolean() ? "boolean" : "table";
}

bool hasRegisters(const Json& document) {
  for (const auto& [name, thread] : document["threads"].members()) {
    for (const Json& frame : thread["stack"].items()) {
      if (frame.find("registers")) return true;
    }
  }
  return false;
}

}  // namespace

// mainThread names the thread that addStackToMainThread fills; until a stack is added, threads is
// empty.
BacktraceReport::BacktraceReport()
    : _document(Json::record({{"uuid", engine::guid()},
                              {"timestamp", std::floor(engine::wallTime())},
                              {"lang", "uni"},
                              {"langVersion", "Kivora"},
                              {"agent", "backtrace-Uni"},
                              {"agentVersion", "0.1.0"},
                              {"threads", Json::record()},
                              {"mainThread", "default"}})) {}

BacktraceReport BacktraceReport::fromMessageAndStack(const std::string& errorMessage, std::string_view errorStack) {
  BacktraceReport report;
  // Frames and sources must come from the same call, because a frame's sourceCode is a number into
  // those sources.
  const ProcessedStack stack = ProcessErrorStack(errorStack);
  report.addAttributes(Json::record({{"error.message", errorMessage}}));
  report.addStackToMainThread(stack.frames);
  report._document.set("sourceCode", stack.sources);
  return report;
}

std::optional<std::string> BacktraceReport::validate() const {
  // The shape comes first; the tie between registers and arch spans two members, which the rules
  // above don't cover.
  if (auto problem = documentRule()(_document)) return problem;
  if (hasRegisters(_document) && !_document.find("arch"))
    return "arch must exist if you want to have registers in the stack";
  return {};
}

std::optional<std::string> BacktraceReport::IAttributes(const Json& value) {
  using namespace check;
  static const Rule RULE = maybe(mapOf(oneOf({text(), number(), boolean()})));
  return RULE(value);
}

std::optional<std::string> BacktraceReport::IAnnotations(const Json& value) {
  static const Rule RULE = maybe(check::mapOf(annotation));
  return RULE(value);
}

// Merges key by key: {"a": 1, "b": 2} with {"b": 3} added becomes {"a": 1, "b": 3}. Anything but a
// record leaves the report as it was, with a warning.
void BacktraceReport::join(const char* member, const Json& added) {
  if (!added.isRecord()) {
    engine::current().warn(std::string("Cannot add ").append(member).append(" of type: ").append(typeOf(added)));
    return;
  }
  Json joined = _document[member].isRecord() ? _document[member] : Json::record();
  for (const auto& [key, value] : added.members()) joined.set(key, value);
  _document.set(member, std::move(joined));
}

void BacktraceReport::addAttributes(const Json& newAttributes) { join("attributes", newAttributes); }
void BacktraceReport::addAnnotations(const Json& newAnnotations) { join("annotations", newAnnotations); }

// Replaces the whole thread of that name, its earlier stack included; other threads stay.
void BacktraceReport::addStackToThread(const Json& stack, const std::string& threadName) {
  Json threads = _document["threads"];
  threads.set(threadName, Json::record({{"name", threadName}, {"stack", stack}}));
  _document.set("threads", std::move(threads));
}

void BacktraceReport::addStackToMainThread(const Json& stack) {
  addStackToThread(stack, _document["mainThread"].text().value_or("default"));
}

ProcessedStack ProcessErrorStack(std::string_view errorStack) {
  ProcessedStack result;
  // The keys are views into errorStack's text, which must last for the whole call.
  std::map<std::string_view, std::string> numbers;  // of the sources, in the order of their first appearance
  while (!errorStack.empty()) {
    // Both min calls deal with a last line that has no line end. "\r\n" ends two lines, the second
    // one empty and skipped below.
    const std::size_t end = std::min(errorStack.find_first_of("\r\n"), errorStack.size());
    const std::string_view line = errorStack.substr(0, end);
    errorStack.remove_prefix(std::min(end + 1, errorStack.size()));

    std::string_view source = line, rest;
    for (const std::string_view mark : {", line ", ", Line ", ":"}) {
      const std::size_t at = line.find(mark);
      if (at == std::string_view::npos) continue;
      source = line.substr(0, at);
      rest = line.substr(at + mark.size());
      break;
    }
    constexpr std::string_view BEFORE_FUNCTION = " - ";
    const std::size_t dash = rest.find(BEFORE_FUNCTION);
    const std::string_view lineNumber = rest.substr(0, dash);
    std::string_view function =
        dash == std::string_view::npos ? std::string_view() : rest.substr(dash + BEFORE_FUNCTION.size());
    // A line without a mark has an empty rest, thus no line number, and gives no frame.
    if (lineNumber.empty() || source.empty()) continue;

    constexpr std::string_view QUOTED = "Script '";
    const std::size_t open = source.find(QUOTED);
    const std::size_t close = source.rfind('\'');
    // With no closing quote, rfind finds the opening one at open + 7, below open + 8, and the
    // source stays whole.
    if (open != std::string_view::npos && close >= open + QUOTED.size()) {
      source = source.substr(open + QUOTED.size(), close - open - QUOTED.size());
    }
    // The last part of the source tells frames without a function apart.
    if (function.empty()) function = source.substr(source.rfind('.') + 1);

    // The new number is used only for a source not seen before: sources A, B, A get 1, 2, 1.
    const auto [entry, isNew] = numbers.try_emplace(source, std::to_string(numbers.size() + 1));
    if (isNew) result.sources.set(entry->second, Json::record({{"path", source}}));
    result.frames.append(Json::record({{"line", lineNumber}, {"funcName", function}, {"sourceCode", entry->second}}));
  }
  return result;
}
