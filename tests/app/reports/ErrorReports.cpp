#include <gtest/gtest.h>

#include "app/reports/ErrorReports.h"
#include "common/errors/mutedError.h"
#include "common/screen/actions.h"
#include "engine/Rig.h"
#include "packages/kelta/Store.h"

namespace {

TEST(ErrorReports, ACrashReportTellsWhomTheErrorMetAndNoSecret) {
  Rig rig{{.settings = {{"UniAppEnableBacktraceErrorReport", "true"},
                        {"UniAppBacktraceErrorReportPercentage", "100"},
                        {"ErrorUploadToBacktraceBaseUrl", "https://crashes.example/"},
                        {"ErrorUploadToBacktraceUniAppToken", "s3cret"}}}};
  rig.answer("POST", "*", 200, "{}");
  kelta::Store store;
  const app::ErrorReports reports(store, "Universal app");
  rig.host().players.local.set(engine::LocalPlayer{.id = "7", .name = "Ada", .under13 = true});
  store.dispatch(::actions::SetFormFactor{FormFactor::WIDE});
  rig.advance(0.1);
  mutedError("a text is missing");
  rig.engine().close();  // sends what is queued
  ASSERT_EQ(rig.requests().size(), 1u);
  const Json report = Json::parse(rig.requests()[0].body);
  const Json& facts = report["attributes"];
  EXPECT_EQ(facts["error.message"].text(), "a text is missing");
  EXPECT_EQ(facts["AppRunningTime"].text(), "0.10");
  EXPECT_EQ(facts["UserLoggedIn"].boolean(), true);
  EXPECT_EQ(facts["UserIsUnder13"].boolean(), true);
  EXPECT_FALSE(facts.find("BaseUrl"));
  EXPECT_EQ(report["annotations"]["FormFactor"].text(), "WIDE");
  EXPECT_EQ(rig.requests()[0].body.find("s3cret"), std::string::npos);
}

}  // namespace
