#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "engine/Engine.h"
#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "engine/web/Web.h"
#include "site/Site.h"

namespace {

class SignIn : public testing::Test {
 protected:
  SignIn() {
    site.world.userId.clear();
    program = app::start(rig.engine());
    rig.advance(0.5);
    tap("LogIn");
  }
  void tap(const std::string& path) {
    rig.tap(rig.find(path));
    rig.advance(1);
  }
  void enter(const std::string& name, const std::string& password) {
    rig.focus(rig.find("Name/Input"));
    rig.type(name);
    rig.advance(0.1);
    rig.focus(rig.find("Password/Input"));
    rig.type(password);
    rig.advance(0.1);
  }
  std::string user() { return rig.host().players.local.get()->id; }
  long sent(const std::string& path) {
    return std::ranges::count_if(rig.requests(), [&](const auto& request) { return request.url.ends_with(path); });
  }
  void say(const std::string& params) {
    rig.host().browser.message.fire(
        R"({"moduleID":"Navigation","functionName":"navigateToFeature","params":{"params":{)" + params + "}}}",
        rig.engine().web().siteAddress());
    rig.advance(1);
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(SignIn, AWrongPasswordGoesAndTheNameStays) {
  enter("tobias@mail.example", "wrong");
  tap("Form/LogIn");
  EXPECT_TRUE(rig.findText("Incorrect email or password."));
  EXPECT_EQ(rig.find("Name/Input").get(Text), "tobias@mail.example");
  EXPECT_EQ(rig.find("Password/Input").get(Text), "");
  rig.type("x");
  rig.advance(0.1);
  EXPECT_FALSE(rig.findText("Incorrect email or password."));
}

TEST_F(SignIn, TwoPressesSendOneRequestAndLeadIntoTheApp) {
  enter("family@mail.example", "sing-along");  // which two people share
  tap("Form/LogIn");
  EXPECT_EQ(rig.find("Name/Input").get(Text), "");
  EXPECT_EQ(rig.find("Name/Input").get(PlaceholderText), "Username");
  enter(site.world.people.at("1007").name, "sing-along");
  const long before = sent("/v1/login");
  for (int press = 0; press < 2; ++press) rig.tap(rig.find("Form/LogIn"));
  rig.advance(2);
  EXPECT_EQ(sent("/v1/login"), before + 1);
  EXPECT_EQ(user(), "1007");
  EXPECT_TRUE(rig.findText("Home"));
  EXPECT_EQ(rig.host().storage.get("CredentialValue"), site.world.people.at("1007").name);
}

TEST_F(SignIn, WhateverGoesWrongOneCanTryAgain) {
  enter("tobias@mail.example", "long-walks");
  long tries = 0;
  const auto fails = [&] {
    tap("Form/LogIn");
    EXPECT_EQ(sent("/v1/login"), ++tries);
    EXPECT_EQ(user(), "0");
  };
  for (const auto& [status, body] :
       {std::pair{401, "{}"}, {408, ""}, {429, "{}"}, {503, "{}"}, {200, "no JSON"}, {200, "{}"}}) {
    rig.answer("POST", "*/v1/login", {httpReply(status, body)}, 1);
    fails();
  }
  rig.fail("POST", "*/v1/login");
  fails();
  fails();
}

TEST_F(SignIn, EveryRefusalSaysWhatIsWrong) {
  const std::pair<HttpReply, const char*> CASES[] = {
      {httpReply(403, R"({"errors":[{"code":4}]})"), "This account is locked. Please reset your password."},
      {httpReply(403, R"({"errors":[{"code":7}]})"), "Too many attempts. Please try again later."},
      {httpReply(429, "{}"), "Too many attempts. Please try again later."},
      {httpReply(503, "{}"), "The service is unavailable right now. Please try again later."},
      {httpReply(HttpProblem::ConnectFail), "No network connection."}};
  for (const auto& [reply, words] : CASES) {
    enter("tobias@mail.example", "long-walks");
    rig.answer("POST", "*/v1/login", {reply}, 1);
    tap("Form/LogIn");
    EXPECT_TRUE(rig.findText(words)) << words;
  }
}

TEST_F(SignIn, WhatOneTypesOutlivesTheEndOfAnOldSession) {
  enter("tobias@mail.example", "long-walks");
  rig.host().memory.set("NativeShellEvent", "NETWORK_ERROR_401");
  rig.host().native.event.fire("AntiAddictionNotifications", "InvalidAuthToken", "{}");
  rig.advance(1);
  EXPECT_EQ(rig.find("Password/Input").get(Text), "long-walks");
  EXPECT_EQ(sent("/v1/logout"), 0);
}

TEST_F(SignIn, ALinkIntoTheAppWaitsForWhoeverSignsIn) {
  rig.host().native.event.fire("Navigations", "Destination", R"({"appName":"Chat"})");
  rig.host().native.event.fire("DeepLink", "", R"({"url":"kivora://navigation/game_details?gameId=3001"})");
  rig.advance(1);
  ASSERT_TRUE(rig.findText("Forgot Password or Username?"));
  enter("tobias@mail.example", "long-walks");
  tap("Form/LogIn");
  rig.type("123456");
  rig.advance(0.1);
  tap("Form/Continue");
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Lighthouse Keepers"));
  rig.back();
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Popular"));
}

TEST_F(SignIn, TheSecondStepTakesTheDigitsOfTheCode) {
  enter("tobias@mail.example", "long-walks");
  tap("Form/LogIn");
  EXPECT_EQ(user(), "0");
  rig.type("99-99 991");
  rig.advance(0.1);
  rig.key(KeyCode::Return);  // at a desk
  rig.advance(1);
  EXPECT_TRUE(rig.findText("This code is not valid. Please try again."));
  rig.fail("POST", "*/resend");
  tap("Resend/Line/Link");
  EXPECT_TRUE(rig.findText("No network connection."));
  rig.type("123456");
  rig.advance(0.1);
  tap("Form/Continue");
  EXPECT_EQ(user(), "1002");
  EXPECT_TRUE(rig.findText("Home"));
}

TEST_F(SignIn, ADeviceThatStoresNothingLetsPeopleIn) {
  rig.host().storage.open("/proc/client/storage.json");
  enter("tobias@mail.example", "long-walks");
  tap("Form/LogIn");
  EXPECT_THAT(rig.scriptErrors(), testing::SizeIs(1));
  rig.type("123456");
  rig.advance(0.1);
  tap("Form/Continue");
  EXPECT_EQ(user(), "1002");
}

TEST_F(SignIn, TheKeyboardGivesWayToAScreenOfTheHost) {
  enter("tobias@mail.example", "long-walks");
  tap("Form/LogIn");
  EXPECT_TRUE(rig.engine().input().focusedBox());
  tap("Help/Link");
  EXPECT_FALSE(rig.engine().input().focusedBox());
}

TEST_F(SignIn, WhatLetsNobodyInAnyMoreLeadsBackToTheLogIn) {
  enter("tobias@mail.example", "long-walks");
  for (const char* button : {"Form/Continue", "Resend/Line/Link"}) {
    tap("Form/LogIn");
    rig.answer("POST", "*/v1/twostepverification/*", {httpReply(403, R"({"errors":[{"code":5}]})")}, 1);
    rig.type("123456");
    rig.advance(0.1);
    tap(button);
    EXPECT_TRUE(rig.findText("Your session has ended. Please log in again.")) << button;
    ASSERT_TRUE(rig.findText("Forgot Password or Username?")) << button;
  }
  tap("Form/LogIn");
  rig.type("123456");
  rig.advance(0.1);
  tap("Form/Continue");
  EXPECT_EQ(user(), "1002");
}

TEST_F(SignIn, OnATurnedPhoneOneSeesWhatOneTypesAndTheWayBack) {
  const auto isSeen = [this](const Object& box) {
    constexpr double KEYBOARD = 190;
    const double top = box.get(PositionOnScreen).y;
    return top >= 0 && top + box.get(SizeOnScreen).y <= rig.host().screen.viewport.get().y - KEYBOARD;
  };
  rig.set("screen.viewport", Json::List{568, 320});
  rig.advance(1);
  const Object& forgot = rig.find("Contents/Forgot");
  EXPECT_LE(forgot.get(PositionOnScreen).y + forgot.get(SizeOnScreen).y, 320);
  rig.set("keyboard.height", 190);
  rig.set("keyboard.visible", true);
  rig.advance(1);
  for (const char* field : {"Name/Input", "Password/Input"}) {
    rig.tap(rig.find(field));
    rig.advance(1);
    EXPECT_EQ(rig.engine().input().focusedBox().get(), &rig.find(field)) << field;
    EXPECT_TRUE(isSeen(rig.find(field))) << field;
  }
  EXPECT_TRUE(isSeen(rig.find("TopButton")));
  enter("tobias@mail.example", "long-walks");
  rig.returnKey();
  rig.advance(2);
  EXPECT_TRUE(isSeen(rig.find("Code/Boxes")));
  EXPECT_TRUE(isSeen(rig.find("TwoStep/Theme/SafeArea/TopButton")));
}

TEST_F(SignIn, TheKeyboardOfADeskLogsIn) {
  const auto press = [this](KeyCode key) {
    rig.key(key);
    rig.advance(0.1);
  };
  rig.type("yuki@mail.example");
  press(KeyCode::Return);
  EXPECT_EQ(rig.engine().input().focusedBox().get(), &rig.find("Password/Input"));
  press(KeyCode::Tab);  // over the button, which does nothing yet
  rig.focus(rig.find("Password/Input"));
  press(KeyCode::Return);  // nor does this open anything
  EXPECT_TRUE(rig.findText("Forgot Password or Username?"));
  rig.type("mostly-birds");
  press(KeyCode::Tab);
  press(KeyCode::Return);
  EXPECT_EQ(sent("/v1/login"), 1);
}

TEST_F(SignIn, AGamepadGoesRoundFromTheFieldWithTheFocus) {
  const auto selected = [this] { return rig.engine().selection().get().get(); };
  const Object &name = rig.find("Name/Input"), &password = rig.find("Password/Input"), &button = rig.find("Form/LogIn"),
               &forgot = rig.find("Contents/Forgot");
  EXPECT_FALSE(selected());
  for (const Object* const next : {&password, &button, &forgot, &name, &password}) {
    rig.pad(KeyCode::DPadDown);
    rig.advance(0.1);
    EXPECT_EQ(selected(), next);
  }
  rig.pad(KeyCode::ButtonA);
  rig.advance(0.1);
  EXPECT_EQ(rig.engine().input().focusedBox().get(), &password);
  rig.stick(1, {0, 1});
  rig.advance(0.1);
  EXPECT_EQ(selected(), &name);
  rig.stick(1, {});
  rig.pad(KeyCode::DPadUp);
  rig.advance(0.1);
  EXPECT_EQ(selected(), &forgot);
}

TEST_F(SignIn, TheKeyboardMovesTheFormOnlyAsFarAsItWouldCoverIt) {
  const auto top = [this](const char* box) { return rig.find(box).get(PositionOnScreen).y; };
  rig.set("keyboard.height", 260);
  for (const double height : {844.0, 667.0}) {
    rig.set("screen.viewport", Json::List{375, height});
    rig.set("keyboard.visible", false);
    rig.advance(1);
    const double logo = top("Canvas/Logo"), form = top("Name/Input");
    rig.set("keyboard.visible", true);
    rig.advance(1);
    EXPECT_EQ(top("Canvas/Logo") == logo, height > 800);
    EXPECT_EQ(top("Name/Input") == form, height > 800);
    const Object& forgot = rig.find("Contents/Forgot");
    EXPECT_LE(forgot.get(PositionOnScreen).y + forgot.get(SizeOnScreen).y, height - 260 + 0.5);
  }
}

TEST_F(SignIn, TheFormMovesAsFastAsTheKeyboard) {
  const Object& canvas = rig.find("SafeArea/Canvas");
  const double whole = canvas.get(SizeOnScreen).y;
  for (const double duration : {0.0, 0.5}) {
    rig.set("keyboard.duration", duration);
    rig.set("keyboard.height", 260);
    rig.set("keyboard.visible", true);
    rig.advance(0.15);
    EXPECT_EQ(canvas.get(SizeOnScreen).y < whole - 250, duration == 0) << duration;
    rig.set("keyboard.visible", false);
    rig.advance(2);
  }
}

TEST_F(SignIn, WhomTheHostNamesIsLedIn) {
  site.world.userId = "1004";
  rig.host().players.local.set(engine::LocalPlayer{.id = "1004"});
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Home"));
}

TEST_F(SignIn, WhomTheHostNamesIsLedInOnceAnotherIsRefused) {
  enter("tobias@mail.example", "wrong");
  const auto answer = rig.hold("POST", "*/v1/login", httpReply(403, R"({"errors":[{"code":1}]})"));
  tap("Form/LogIn");
  site.world.userId = "1004";
  rig.host().players.local.set(engine::LocalPlayer{.id = "1004"});
  rig.advance(1);
  answer();
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Home"));
}

TEST_F(SignIn, TheHostHearsOfItAndKeepsThePasswordNoLongerThanTheSession) {
  rig.host().settings.set("EnableCredentialManagerIntegration", "true");
  rig.host().settings.set("UniAppLogoutUserOnUnauthorizedPercentRollout", "100");
  const auto heard = [this] {
    std::vector<int> types;
    for (const auto& told : rig.broadcasts()) {
      if (told.type == 24 || told.type == 28 || told.type == 31) types.push_back(told.type);
    }
    return types;
  };
  enter(site.world.people.at("1007").name, "sing-along");
  tap("Form/LogIn");
  EXPECT_THAT(heard(), testing::ElementsAre(28));
  EXPECT_TRUE(rig.host().memory.get("AuthenticatedCredentials"));
  rig.answer("GET", "*", {httpReply(401, "{}")});
  tap("Tabs/Games");
  rig.advance(2);
  EXPECT_EQ(user(), "0");
  EXPECT_THAT(heard(), testing::ElementsAre(28, 24, 31));
  EXPECT_FALSE(rig.host().memory.get("AuthenticatedCredentials"));
}

TEST_F(SignIn, ASolvedCaptchaGoesWithTheNextTry) {
  std::vector<std::string> commands;
  const Connection told = rig.host().browser.sent.connect([&](const std::string& said) { commands.push_back(said); });
  enter("yuki@mail.example", "mostly-birds");
  tap("Form/LogIn");
  ASSERT_EQ(commands.size(), 1u);
  EXPECT_THAT(commands[0], testing::HasSubstr("credentialsValue=yuki%40mail.example"));
  say(R"("feature":"CaptchaShown")");
  say(R"("feature":"CaptchaSuccess","captchaData":{"captchaToken":"t","captchaProvider":"p"})");
  EXPECT_EQ(commands.back(), "close");
  EXPECT_EQ(user(), "1003");
}

TEST_F(SignIn, WhomTheHostNamesIsLedInFromACaptcha) {
  for (const char* const hasNavigator : {"false", "true"}) {  // there the captcha goes later than the log-in
    program = nullptr;
    rig.host().players.local.set(engine::LocalPlayer());
    rig.host().settings.set("UniAppUseVuxelNavigationDevelopment", hasNavigator);
    program = app::start(rig.engine());
    rig.advance(0.5);
    tap("LogIn");
    enter("yuki@mail.example", "mostly-birds");
    tap("Form/LogIn");
    rig.host().players.local.set(engine::LocalPlayer{.id = "1007"});
    rig.advance(1);
    EXPECT_FALSE(rig.findText("Home")) << hasNavigator;
    say(R"("feature":"CaptchaShown")");
    EXPECT_TRUE(rig.findText("Home")) << hasNavigator;
    EXPECT_FALSE(rig.findText("Something went wrong. Please try again later.")) << hasNavigator;
  }
}

TEST_F(SignIn, ACaptchaThatNobodySolvesLetsOneTryAgain) {
  enter("yuki@mail.example", "mostly-birds");
  tap("Form/LogIn");
  rig.host().browser.closed.fire();
  rig.advance(1);
  EXPECT_EQ(user(), "0");
  const long before = sent("/v1/login");
  tap("Form/LogIn");
  EXPECT_EQ(sent("/v1/login"), before + 1);
}

class TelviLogin : public testing::Test {
 protected:
  TelviLogin() { rig.advance(0.5); }
  void finish(const std::string& origin) {
    rig.host().browser.message.fire(
        R"({"moduleID":"Navigation","functionName":"navigateToFeature","params":{"params":{"feature":"signUp"}}})",
        origin);
  }

  site::Site site;
  Rig rig{{.settings = {{"UniAppLoginMethod", "2"}}, .site = site.responder()}};
  std::vector<std::string> commands;
  const Connection told =
      rig.host().browser.sent.connect([this](const std::string& said) { commands.push_back(said); });
  const std::shared_ptr<void> program = app::start(rig.engine());
};

TEST_F(TelviLogin, StartsTheAppOnceTheWindowHasSignedIn) {
  ASSERT_EQ(commands.size(), 1u);
  rig.host().browser.closed.fire();
  rig.advance(0.1);
  rig.tap(*rig.findText("Log In with Telvi"));
  rig.advance(0.1);
  EXPECT_EQ(commands.size(), 2u);
  finish("https://www.elsewhere.example/");
  EXPECT_EQ(commands.size(), 2u);
  finish(rig.engine().web().siteAddress());
  EXPECT_EQ(commands.size(), 4u);  // the cookie is copied, and the window closed
  rig.host().browser.closed.fire();
  rig.advance(20);
  EXPECT_TRUE(rig.findText("Log In with Telvi"));  // it did not come
  rig.host().browser.cookieCopied.fire();          // whose it is, the site knows
  rig.advance(1);
  EXPECT_TRUE(rig.findText("Home"));
}

TEST_F(TelviLogin, OffersTheWindowAgainOnlyOnceTheSiteHasRefused) {
  finish(rig.engine().web().siteAddress());
  rig.advance(12);
  site.world.userId.clear();
  site.delay = 6;
  rig.host().browser.cookieCopied.fire();
  rig.advance(5);
  EXPECT_FALSE(rig.findText("Log In with Telvi"));
  rig.advance(2);
  EXPECT_TRUE(rig.findText("Log In with Telvi"));
}

}  // namespace
