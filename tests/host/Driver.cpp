#include "host/Driver.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <sstream>

#include "base/Folders.h"
#include "common/configuration/Features.h"
#include "engine/Rig.h"
#include "host/Options.h"
#include "site/Site.h"

namespace {

// A page with a button that counts its taps, and a text box.
ObjectRef makePage(Engine& engine) {
  const ObjectRef page = create(
      Kind::ScreenLayer, {Name = "Page"},
      {create(Kind::TextButton, {Name = "Button", Text = "0 taps", Size = Length2(0, 100, 0, 40),
                                 Activated =
                                     [](Object& button, const Input&) {
                                       button.set(Text = std::to_string(std::stoi(button.get(Text)) + 1) + " taps");
                                     }}),
       create(Kind::TextBox, {Name = "Box", Position = Length2(0, 0, 0, 50), Size = Length2(0, 100, 0, 40)})});
  page->setParent(&engine.root());
  return page;
}

class DriverTest : public testing::Test {
 protected:
  std::string tell(const std::string& line) { return driver.answer(line); }

  Rig rig{{.viewport = {200, 100}}};
  ObjectRef page = makePage(rig.engine());
  host::Driver driver{rig};
};

TEST_F(DriverTest, TapsTypesAndTellsWhatIsSeen) {
  EXPECT_EQ(tell(R"({"do":"tap","text":"0 taps"})"), R"({"ok":true})");
  EXPECT_EQ(tell(R"({"do":"tap","path":"Page/Button"})"), R"({"ok":true})");
  EXPECT_THAT(tell(R"({"do":"tap","path":"utton"})"), testing::HasSubstr("Nothing on the screen"));  // half a name
  EXPECT_EQ(tell(R"({"do":"tap","x":50,"y":70})"), R"({"ok":true})");
  EXPECT_EQ(tell(R"({"do":"type","text":"hé"})"), R"({"ok":true})");
  EXPECT_EQ(tell(R"({"do":"advance","seconds":0.5})"), R"({"ok":true,"time":0.5})");
  EXPECT_EQ(
      tell(R"({"do":"dump"})"),
      R"({"ok":true,"objects":[)"
      R"({"path":"Page/Button","kind":"TextButton","text":"2 taps","isPlaceholder":false,"image":"","x":0,"y":0,"width":100,"height":40},)"
      R"({"path":"Page/Box","kind":"TextBox","text":"hé","isPlaceholder":false,"image":"","x":0,"y":50,"width":100,"height":40}]})");
  EXPECT_EQ(tell(R"({"do":"tap","text":"0 taps"})"),
            R"({"ok":false,"error":"Nothing on the screen shows \"0 taps\""})");
}

TEST_F(DriverTest, PlaysTheDeviceTheWebAndTellsWhatHappenedSinceLastAsked) {
  const Connection events = rig.host().native.event.connect([&](const auto&, const auto& type, const auto&) {
    rig.engine().print(type);
    rig.engine().web().post("x", type).catch_([&](const auto& error) { rig.engine().warn(messageOf(error)); });
  });
  tell(R"({"do":"answer","method":"POST","address":"*/x","status":503,"body":"","times":1})");
  tell(R"({"do":"set","value":"screen.viewport","to":[300,400]})");
  EXPECT_EQ(tell(R"({"do":"fire","signal":"host.event","arguments":["a","b","c"]})"), R"({"ok":true})");
  tell(R"({"do":"advance","seconds":1})");
  EXPECT_EQ(rig.host().screen.viewport.get(), (Vector2{300, 400}));
  EXPECT_EQ(tell(R"({"do":"log","of":"lines"})"),
            R"({"ok":true,"entries":[{"text":"b","isWarning":false},)"
            R"-({"text":"HTTP 503 (HTTP/1.1 503 Service Unavailable)","isWarning":true}]})-");
  EXPECT_EQ(tell(R"({"do":"log","of":"lines"})"), R"({"ok":true,"entries":[]})");
  EXPECT_EQ(tell(R"({"do":"log","of":"web"})"),
            R"({"ok":true,"entries":[{"method":"POST","address":"https://api.kivora.example/x",)"
            R"("headers":{"Content-Type":"application/json"},"body":"b","timeout":0}]})");
}

TEST_F(DriverTest, StartsTheProgramWithTheFirstAdvanceSoThatWhatWasSaidBeforeReachesIt) {
  std::vector<std::string> found;
  driver.start = [&] {
    found = {flags::UniAppDefaultPageOverride(), rig.host().storage.get("Username"),
             rig.host().settings.variation("AllUsers.UniApp.GameDetailsPeekView").value_or("none")};
    rig.engine().web().get("x").andThen([&](const std::string& body) { found.push_back(body); });
  };
  tell(R"({"do":"set","value":"settings.UniAppDefaultPageOverride","to":"More"})");
  tell(R"({"do":"set","value":"settings.AllUsers.UniApp.GameDetailsPeekView","to":"Variation2"})");
  tell(R"({"do":"set","value":"storage.Username","to":"Ada"})");
  tell(R"({"do":"answer","address":"*/x","body":"hello"})");
  EXPECT_THAT(found, testing::IsEmpty());
  tell(R"({"do":"advance","seconds":1})");
  tell(R"({"do":"advance","seconds":1})");
  EXPECT_THAT(found, testing::ElementsAre("More", "Ada", "Variation2", "hello"));
}

TEST_F(DriverTest, TellsWhatIsStoredButNoSecret) {
  tell(R"({"do":"set","value":"memory.ThemeUpdate","to":"dark"})");
  tell(R"({"do":"set","value":"memory.AutoFillCredentials","to":{"password":"p"}})");
  tell(R"({"do":"advance","seconds":0.1})");
  EXPECT_EQ(tell(R"({"do":"get","value":"memory.ThemeUpdate"})"), R"({"ok":true,"value":"dark"})");
  EXPECT_EQ(tell(R"({"do":"get","value":"memory.Nothing"})"), R"({"ok":true,"value":null})");
  EXPECT_EQ(tell(R"({"do":"get","value":"memory.AutoFillCredentials"})"),
            R"({"ok":false,"error":"AutoFillCredentials is a secret"})");
  EXPECT_EQ(rig.host().memory.get("AutoFillCredentials"), R"({"password":"p"})");
  rig.answer("GET", "*", 200, "");
  (void)rig.engine().web().get("x?token=t&format=json");
  EXPECT_THAT(tell(R"({"do":"log","of":"web"})"), testing::HasSubstr("x?token=(secret)&format=json\""));
}

TEST_F(DriverTest, TellsWhatTheProgramAsksOfItsHostAndThatItEnds) {
  rig.host().native.actionTaken("Logout");
  rig.host().browser.close();
  rig.find("Button").set(Command = "Exit");
  tell(R"({"do":"tap","text":"0 taps"})");
  tell(R"({"do":"advance","seconds":0.1})");
  EXPECT_EQ(tell(R"({"do":"log","of":"actions"})"), R"({"ok":true,"entries":[{"what":"taken","kind":"Logout"}]})");
  EXPECT_EQ(tell(R"({"do":"log","of":"browser"})"), R"({"ok":true,"entries":["close"]})");
  EXPECT_EQ(tell(R"({"do":"log","of":"commands"})"), R"({"ok":true,"entries":["Exit"]})");
}

TEST_F(DriverTest, PlaysThePeopleOfTheSite) {
  site::Site site;
  const std::string boo =
      R"({"do":"request","person":"pixel_heron","address":"https://chat.kivora.example/v2/send-message",)"
      R"("body":{"conversationId":4002,"message":"Boo!"}})";
  EXPECT_THAT(tell(boo), testing::HasSubstr("stand-in"));
  driver.site = &site;
  EXPECT_THAT(tell(boo), testing::HasSubstr(R"("status":200,"body":{"resultType":"Success")"));
  EXPECT_EQ(site.world.conversations.at("4002").messages.back().text, "Boo!");
  EXPECT_EQ(tell(R"({"do":"set","value":"site.delay","to":20})"), R"({"ok":true})");
  EXPECT_EQ(site.delay, 20);
  EXPECT_EQ(tell(R"({"do":"set","value":"site.isConnected","to":false})"), R"({"ok":true})");
}

TEST_F(DriverTest, TellsAPlaceholderFromAText) {
  rig.find("Box").set(PlaceholderText = "Search");
  const auto tells = [&] { return tell(R"({"do":"dump"})"); };
  EXPECT_THAT(tells(), testing::HasSubstr(R"("text":"Search","isPlaceholder":true)"));
  rig.find("Box").set(Text = "Search");
  EXPECT_THAT(tells(), testing::HasSubstr(R"("text":"Search","isPlaceholder":false)"));
}

TEST_F(DriverTest, AnswersEveryLineWithOneLine) {
  const std::vector<std::string> wrong = {"",
                                          "{",
                                          "5",
                                          R"({"do":"fly"})",
                                          R"({"do":"advance","seconds":-1})",
                                          R"({"do":"advance","seconds":1e300})",
                                          R"({"do":"tap"})",
                                          R"({"do":"tap","text":""})",
                                          R"({"do":"key","code":"Any"})",
                                          R"({"do":"set","value":"screen.viewport","to":"wide"})",
                                          R"({"do":"set","value":"settings.NoSuchSetting","to":"1"})",
                                          R"({"do":"get","value":"screen.viewport"})",
                                          R"({"do":"fire","signal":"host.event"})",
                                          R"({"do":"answer","address":"*","failure":"OK"})",
                                          R"({"do":"log","of":"everything"})",
                                          R"({"do":"picture","file":"/no/such/folder/a.png"})"};
  std::string lines;
  for (const std::string& line : wrong) lines += line + "\n";
  std::istringstream input(lines + R"({"do":"back"})");
  std::ostringstream output;
  driver.run(input, output);
  std::istringstream answers(output.str());
  std::string answer;
  for (const std::string& line : wrong) {
    ASSERT_TRUE(std::getline(answers, answer));
    EXPECT_TRUE(answer.starts_with(R"({"ok":false,"error":")")) << line << " -> " << answer;
  }
  ASSERT_TRUE(std::getline(answers, answer));
  EXPECT_EQ(answer, R"({"ok":true})");
  EXPECT_FALSE(std::getline(answers, answer));
}

TEST(Options, SayWhatTheDeviceIs) {
  const host::Options options =
      host::readOptions({"chat", "--size", "375x812", "--scale", "2", "--platform", "ios", "--locale", "de-de", "--set",
                         "GameThumbnailUrl=b=c", "--signed-out", "--drive"});
  Rig rig;
  host::apply(options, rig.engine());
  EXPECT_EQ(options.program, "chat");
  EXPECT_TRUE(options.isSignedOut);
  EXPECT_EQ(host::sizeFor(options), (Vector2{375, 812}));
  EXPECT_EQ(rig.host().device.platform(), engine::Platform::IOS);
  EXPECT_TRUE(rig.host().device.isPhone());
  EXPECT_EQ(rig.host().locale.current.get(), "de-de");
  EXPECT_EQ(rig.host().settings.text("GameThumbnailUrl"), "b=c");
  EXPECT_THROW(host::apply({.settings = {{"NoSuchSetting", "1"}}}, rig.engine()), Failure);
  for (const std::vector<std::string>& wrong :
       std::vector<std::vector<std::string>>{{"--size"},
                                             {"--size", "375"},
                                             {"--size", "0x5"},
                                             {"--scale", "9"},
                                             {"--platform", "toaster"},
                                             {"--locale", "xx-yy"},
                                             {"--set", "UniAppDevSubsEnabled=perhaps"},
                                             {"--set", "NoSuchSetting=1"},
                                             {"--fast"},
                                             {"a", "b"}}) {
    EXPECT_THROW(host::readOptions(wrong), Failure) << wrong[0];
  }
}

}  // namespace
