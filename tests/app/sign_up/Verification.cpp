#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "app/sign_up/PagingLabelsScrollView.h"
#include "app/sign_up/addresses.h"
#include "common/program/Surroundings.h"
#include "engine/Engine.h"
#include "engine/Rig.h"
#include "engine/web/Web.h"
#include "site/Site.h"

namespace {

TEST(Addresses, AreToldFromOtherTexts) {
  for (const char* email : {"a@bc.de", "a b@c d.e", "@a@bb.c"}) EXPECT_TRUE(app::isStringEmail(email)) << email;
  for (const char* other : {"", "@bc.de", "a@.de", "a@b", "a@b.", "a.b"})
    EXPECT_FALSE(app::isStringEmail(other)) << other;
  for (const char* phone : {"123456", "++1 (234) 5-6.7"}) EXPECT_TRUE(app::isStringPhone(phone)) << phone;
  for (const char* other : {"", "12345", "123+456", "123456a"}) EXPECT_FALSE(app::isStringPhone(other)) << other;
}

TEST(PagingLabels, LeafByFingerAndByDot) {
  Rig rig;
  const Surroundings around(vuxel::make<app::PagingLabelsScrollView>(
      {.labelsTextArray = {"One", "Two", "Three"}, .width = 300, .contentHeight = 200}));
  rig.advance(0.1);
  rig.picture("paging-labels.png");
  const auto isLit = [&](const std::string& dot) {
    return rig.find("Dots/" + dot + "/Dot").get(BackgroundColor).r == 1;
  };
  EXPECT_TRUE(isLit("1"));
  rig.drag({200, 80}, {-200, 0}, 0.5);
  rig.advance(1);
  EXPECT_TRUE(isLit("2"));
  rig.tap(rig.find("Dots/3"));
  rig.advance(1);
  EXPECT_TRUE(isLit("3"));
}

class Verification : public testing::Test {
 protected:
  void start(const std::string& userId = "0") {
    if (userId == "0") site.world.userId.clear();
    rig.host().players.local.set(engine::LocalPlayer{.id = userId});
    program = app::start(rig.engine());
    rig.advance(0.5);
    rig.host().native.event.fire("Navigations", "Destination", R"({"appName":"SignUpVerificationPage"})");
    rig.advance(0.5);
  }
  void type(const std::string& path, const std::string& text) {
    rig.focus(rig.find(path));
    rig.type(text);
    rig.advance(0.5);
  }
  void tap(const std::string& path) {
    rig.tap(rig.find(path));
    rig.advance(0.5);
  }
  void solve() {
    rig.host().browser.message.fire(
        R"({"moduleID":"Navigation","functionName":"navigateToFeature","params":{"params":{"feature":"CaptchaSuccess"}}})",
        rig.engine().web().siteAddress());
    rig.advance(1);
  }
  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(Verification, CountriesThatWereRefusedCanBeAskedForAgain) {
  rig.answer("GET", "*countr*", {httpReply(400, "{}")}, 1);
  start();
  tap("Address/Country");
  rig.advance(1);
  EXPECT_FALSE(rig.findText("+52"));
  tap("Countries/List");
  rig.advance(1);
  EXPECT_TRUE(rig.findText("+52"));
}

TEST_F(Verification, TheCodeGoesOutOnceTheCaptchaIsSolved) {
  start();
  type("Address/Input", "(0151) 234-5678");
  tap("Widget/Continue");
  const auto sent = [&](const std::string& path) {
    std::vector<std::string> bodies;
    for (const auto& request : rig.requests()) {
      if (request.url.ends_with(path))
        bodies.push_back(Json::parse(request.body)["deliveryTarget"].text().value_or(""));
    }
    return bodies;
  };
  EXPECT_TRUE(sent("/challenge").empty());
  solve();
  EXPECT_EQ(sent("/challenge"), std::vector<std::string>{"1, 01512345678, US"});
  type("Code/Input", "999999");
  EXPECT_TRUE(rig.findText("This code is not valid. Please try again."));
  type("Code/Input", "123456");
  EXPECT_EQ(sent("/voucher").size(), 2u);
}

TEST_F(Verification, WhoGoesBackToTheAddressHearsNoMoreOfTheCode) {
  start();
  type("Address/Input", "(0151) 234-5678");
  tap("Widget/Continue");
  solve();
  const auto refuse = rig.hold("POST", "*/voucher", httpReply(400, R"({"errors":[{"code":1}]})"));
  type("Code/Input", "999999");
  tap("Header/Edit");
  refuse();
  rig.advance(1);
  EXPECT_FALSE(rig.findText("This code is not valid. Please try again."));
  tap("Widget/Continue");
  solve();
  const auto send = rig.hold("POST", "*/challenge", httpReply(200, R"({"challenge":"c"})"));
  tap("Resend/Line/Link");
  solve();
  tap("Header/Edit");
  send();
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Continue"));  // still the address
}

TEST_F(Verification, WhoChangesTheAddressMeanwhileIsSentACodeThere) {
  start();
  type("Address/Input", "(0151) 234-5678");
  tap("Widget/Continue");
  const auto send = rig.hold("POST", "*/challenge", httpReply(200, R"({"challenge":"c"})"));
  solve();
  type("Address/Input", "9");
  send();
  rig.advance(1);
  EXPECT_FALSE(rig.findText("Resend"));
  tap("Widget/Continue");
  solve();
  EXPECT_TRUE(rig.findText("+1 (0151) 234-56789"));
}

TEST_F(Verification, ATapThatChangesNothingLosesNoCode) {
  start();
  type("Address/Input", "(0151) 234-5678");
  tap("Widget/Continue");
  const auto send = rig.hold("POST", "*/challenge", httpReply(200, R"({"challenge":"c"})"));
  solve();
  tap("Tabs/Phone");
  tap("Address/Country");
  rig.advance(1);
  tap("US");
  send();
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Resend"));
}

TEST_F(Verification, WhoeverLeavesTheCaptchaIsToldThatNoCodeComes) {
  start(site.world.userId);  // also who is signed in
  type("Address/Input", "(0151) 234-5678");
  const auto isToldSoAfter = [&](const std::function<void()>& event) {
    tap("Widget/Continue");
    event();
    rig.advance(0.5);
    return static_cast<bool>(rig.findText("Something went wrong. Please try again later."));
  };
  EXPECT_TRUE(isToldSoAfter([&] { rig.host().browser.closed.fire(); }));
  rig.advance(10);
  EXPECT_FALSE(isToldSoAfter([&] { rig.host().players.local.set(engine::LocalPlayer{.id = "1007"}); }));
}

}  // namespace
