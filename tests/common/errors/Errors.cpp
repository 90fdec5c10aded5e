#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Text.h"
#include "common/errors/BacktraceReporter.h"
#include "common/errors/UniErrorReporter.h"
#include "engine/Rig.h"

namespace {

using Calls = std::vector<std::tuple<std::string, int, int>>;  // key, the first error's data, count

TEST(ErrorQueue, HandsEachKeyOverWithItsFirstDataAndItsCount) {
  Rig rig;
  Calls calls;
  const auto report = [&](const std::string& key, int data, int count) { calls.emplace_back(key, data, count); };
  const auto fill = [](ErrorQueue<int>& queue) {
    int data = 0;
    for (const char* key : {"A", "A", "A", "B", "B", "C"}) queue.addError(key, ++data);
  };
  const Calls all = {{"A", 1, 3}, {"B", 4, 2}, {"C", 6, 1}};

  ErrorQueue<int> byErrors(report, {.queueErrorLimit = 6});
  fill(byErrors);
  EXPECT_EQ(std::exchange(calls, {}), all);

  ErrorQueue<int> byKeys(report, {.queueErrorLimit = 100, .queueKeyLimit = 3});
  fill(byKeys);
  EXPECT_EQ(std::exchange(calls, {}), all);

  ErrorQueue<int> byTime(report, {.queueTimeLimit = 2});
  byTime.startTimer();
  fill(byTime);
  byTime.addError("", 0);
  rig.step(1);
  EXPECT_TRUE(calls.empty());
  rig.step(1);
  EXPECT_EQ(calls, all);
}

TEST(ErrorQueue, OneFailingReportDoesNotLoseTheOthers) {
  Rig rig;
  int reported = 0;
  ErrorQueue<int> queue([&](const std::string& key, int, int) {
    ++reported;
    if (key == "A") throw Error("A failed");
  });
  for (const char* key : {"A", "B", "C"}) queue.addError(key, 0);
  EXPECT_THROW(queue.reportAllErrors(), Error);
  EXPECT_EQ(reported, 3);
}

TEST(CrashReport, StacksOfEveryFormAreRead) {
  struct Case {
    const char *stack, *frames, *sources;
  };
  const Case cases[] = {
      {"Workspace.Script, line 3 - update\nWorkspace.Other, line 9",
       R"([{"line":"3","funcName":"update","sourceCode":"1"},{"line":"9","funcName":"Other","sourceCode":"2"}])",
       R"({"1":{"path":"Workspace.Script"},"2":{"path":"Workspace.Other"}})"},
      {"Stack Begin\r\nScript 'Workspace1.Script2', Line 3 - field go\r\nStack End",
       R"([{"line":"3","funcName":"field go","sourceCode":"1"}])", R"({"1":{"path":"Workspace1.Script2"}})"},
      {"a.b:12\na.b:14",
       R"([{"line":"12","funcName":"b","sourceCode":"1"},{"line":"14","funcName":"b","sourceCode":"1"}])",
       R"({"1":{"path":"a.b"}})"}};
  for (const Case& c : cases) {
    const ProcessedStack stack = ProcessErrorStack(c.stack);
    EXPECT_EQ(stack.frames.dump(), c.frames);
    EXPECT_EQ(stack.sources.dump(), c.sources);
  }
  for (const char* nothing : {"", " - ", ", line ", ", line  - ", ":", " - , line "}) {
    EXPECT_TRUE(ProcessErrorStack(nothing).frames.items().empty()) << nothing;
  }
}

TEST(CrashReport, DocumentsAreValidated) {
  Rig rig;
  const BacktraceReport report = BacktraceReport::fromMessageAndStack("index nil", "Script 'Workspace.Script', Line 3");
  EXPECT_EQ(report.validate(), std::nullopt);
  EXPECT_EQ(report.document()["attributes"]["error.message"].text(), "index nil");

  Json unknown = report.document();
  unknown.set("colour", "red");
  EXPECT_NE(BacktraceReport(unknown).validate(), std::nullopt);

  BacktraceReport registers;
  registers.addStackToMainThread(Json::List{Json::record({{"registers", Json::record({{"ax", 1}})}})});
  EXPECT_EQ(registers.validate(), "arch must exist if you want to have registers in the stack");
  Json withArch = registers.document();
  withArch.set("arch", Json::record({{"name", "x"}, {"registers", Json::record()}}));
  EXPECT_EQ(BacktraceReport(withArch).validate(), std::nullopt);

  EXPECT_EQ(BacktraceReport::IAnnotations(Json::parse(R"({"app":{"list":[1,"a",true]}})")), std::nullopt);
  EXPECT_NE(BacktraceReport::IAnnotations(Json::parse(R"({"app":{"list":[null]}})")), std::nullopt);
  EXPECT_NE(BacktraceReport::IAnnotations(Json("text")), std::nullopt);
}

class Reporting : public testing::Test {
 protected:
  Reporting() { rig.answer("POST", "*", 200, "{}"); }
  std::vector<Json> reports() const {
    std::vector<Json> documents;
    for (const auto& request : rig.requests()) documents.push_back(Json::parse(request.body));
    return documents;
  }
  std::vector<std::string> webEvents() const {  // "category / action / label x count"
    std::vector<std::string> events;
    for (const auto& entry : rig.analytics()) {
      if (entry.call != "webEvent") continue;
      events.push_back(entry.context + " / " + entry.name + " / " + entry.fields.at("label") + " x" +
                       numberText(entry.value));
    }
    return events;
  }
  long counted(const std::string& name) const {
    return std::count_if(rig.analytics().begin(), rig.analytics().end(),
                         [&](const auto& entry) { return entry.call == "counter" && entry.name == name; });
  }
  void set(const std::string& name, const std::string& value) { rig.host().settings.set(name, value); }

  Rig rig;
  UniErrorReporter::ErrorSignal errors;
};

TEST_F(Reporting, RepeatsOfOneErrorBecomeOneCrashReport) {
  set("ErrorUploadToBacktraceBaseUrl", "https://crashes.example.com/post?");
  BacktraceReporter reporter({.token = "secret", .queueOptions = {.queueErrorLimit = 2}});
  reporter.updateSharedAttributes({{"locale", Json("en-us")}, {"message", Json("old")}});
  reporter.updateSharedAttributes({{"message", std::nullopt}, {"theme", Json("dark")}});
  reporter.updateSharedAttributes({{"broken", Json(Json::List())}});
  reporter.reportErrorDeferred("index nil", "a.b:1");
  EXPECT_TRUE(rig.requests().empty());
  reporter.reportErrorDeferred("index nil", "a.b:1");
  ASSERT_EQ(reports().size(), 1u);
  EXPECT_EQ(reports()[0]["attributes"].dump(),
            R"({"error.message":"index nil","locale":"en-us","theme":"dark","ErrorCount":2})");
  EXPECT_EQ(rig.requests()[0].url, "https://crashes.example.com/post?token=secret&format=json");
  reporter.reportErrorDeferred("another", "");
  reporter.stop();
  EXPECT_EQ(reports().size(), 2u);
  EXPECT_FALSE(reporter.reportErrorImmediately("late", ""));
  EXPECT_TRUE(rig.printed().empty());
}

TEST_F(Reporting, ErrorsLeaveWithoutPlayersNames) {
  UniErrorReporter reporter(&errors);
  reporter.setCurrentApp("Chat");
  reporter.shouldReportInflux = true;
  errors.fire("Players.Robin.Backpack is nil", "Players.Robin.Tool, line 1\r\n\r\na.b, line 2", "Players.Robin.Tool");
  errors.fire("Players. and Players", "", "");
  reporter.delete_();
  errors.fire("late", "", "");
  const std::string category = "Chat-" + rig.host().device.version();
  EXPECT_THAT(webEvents(),
              testing::UnorderedElementsAre(
                  category + " / Players.<Player>.Backpack is nil / Players.<Player>.Tool, line 1 | a.b, line 2 x1",
                  category + " / Players. and Players /  x1"));
  for (const auto& entry : rig.analytics()) {
    for (const auto& [field, value] : entry.fields) EXPECT_EQ(value.find("Robin"), std::string::npos) << field;
  }
  EXPECT_EQ(counted("UniAppsDiagErrorCounter"), 2);
}

TEST_F(Reporting, TheOlderQueueFlushesAtTheEleventhKeyOrTheThirtyFirstError) {
  set("UniAppEnableErrorReporterRateLimit", "false");
  UniErrorReporter reporter(&errors);
  for (int i = 0; i < 10; ++i) errors.fire("error " + std::to_string(i), "", "");
  EXPECT_EQ(webEvents().size(), 0u);
  errors.fire("error 10", "", "");
  EXPECT_EQ(webEvents().size(), 11u);
  for (int i = 0; i < 31; ++i) errors.fire("same", "", "");
  EXPECT_TRUE(webEvents().back().ends_with("x31"));
}

TEST_F(Reporting, TheOlderQueuesTimeIsCountedOnceHoweverOftenItIsStarted) {
  UniErrorReporter reporter(&errors);
  reporter.startQueueTimers();
  reporter.startQueueTimers();
  errors.fire("error", "", "");
  rig.advance(28.5);
  EXPECT_EQ(webEvents().size(), 0u);
  rig.advance(1);
  EXPECT_EQ(webEvents().size(), 1u);
  reporter.stopQueueTimers();
  errors.fire("error", "", "");
  rig.advance(60);
  EXPECT_EQ(webEvents().size(), 1u);
}

TEST_F(Reporting, WithCrashReportsOnTheTenthKeyFlushes) {
  set("UniAppEnableBacktraceErrorReport", "true");
  auto crashes = std::make_shared<BacktraceReporter>(BacktraceReporter::Options{.token = "t"});
  UniErrorReporter reporter(&errors, {}, crashes);
  for (int i = 0; i < 10; ++i) errors.fire("error " + std::to_string(i), "a.b:1", "");
  EXPECT_EQ(webEvents().size(), 10u);
  EXPECT_EQ(reports().size(), 10u);
  errors.fire("last", "", "");
  rig.engine().close();  // sends what is queued
  EXPECT_EQ(reports().size(), 11u);
}

TEST_F(Reporting, AnErrorThatRepeatsTooOftenIsHeldBackForAWhile) {
  set("UniAppErrorReporterRateLimitThreshold", "2");
  UniErrorReporter reporter(&errors, 10);
  const auto reported = [&](int times) {
    const long before = counted("UniAppsDiagErrorCounter");
    for (int i = 0; i < times; ++i) errors.fire("same", "", "");
    return counted("UniAppsDiagErrorCounter") - before;
  };
  EXPECT_EQ(reported(4), 2);
  rig.advance(10.5, 0.5);
  EXPECT_EQ(counted("UniAppsDiagRateLimitedErrorsCounter"), 1);
  EXPECT_EQ(reported(1), 0);  // still at the threshold
  rig.advance(21, 0.5);
  EXPECT_EQ(reported(1), 1);
}

TEST_F(Reporting, AFailureWhileReportingIsPrintedAndTheNextErrorReported) {
  set("UniErrorsInfluxThrottling", "20000");
  UniErrorReporter reporter(&errors);
  reporter.shouldReportInflux = true;
  errors.fire("first", "", "");
  reporter.shouldReportInflux = false;
  errors.fire("second", "", "");
  ASSERT_EQ(rig.warnings().size(), 1u);
  EXPECT_TRUE(rig.warnings()[0].starts_with("An error occurred while reporting an error : throttlingPercent"));
  EXPECT_EQ(counted("UniAppsDiagErrorCounter"), 1);
}

}  // namespace
