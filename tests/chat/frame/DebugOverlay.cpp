#include "chat/frame/DebugOverlay.h"

#include <gtest/gtest.h>

#include "chat/frame/ActionDebug.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"

namespace {

TEST(ChatDebugOverlay, ItShowsHowEachCallEndedAndPrintsWhatWasSaid) {
  Rig rig{{.viewport = {1000, 600}}};
  Surroundings around(vuxel::make<chat::DebugOverlay>({}));
  const auto call = [&](const char* path, const char* body) {
    const std::string url = std::string("https://chat.kivora.example/v2/") + path;
    chat::httpDebug().follow("POST", url, body, around.networking->request(url, "POST", {.maxRetryCount = 0}));
  };
  rig.answer("POST", "*/read", 200, R"({"count":3})");
  rig.answer("POST", "*/leave", 403, "{}");
  rig.step();
  EXPECT_FALSE(rig.findText("Request"));

  const auto toggle = [&] {
    rig.key(KeyCode::Control, true);
    rig.key(KeyCode::H);
    rig.key(KeyCode::Control, false);
    rig.step();
  };
  toggle();
  call("read", "secret words");
  rig.step();
  EXPECT_TRUE(rig.findText("POST pending"));
  call("leave", "");
  rig.advance(0.5);
  EXPECT_TRUE(rig.findText("POST 200"));
  EXPECT_TRUE(rig.findText("POST 403"));
  rig.tap(rig.find("log-1/Response"));
  rig.step();
  EXPECT_EQ(rig.printed().back(), "\n{\"count\":3}\n");
  rig.tap(rig.find("log-2/URL"));
  chat::actionDebug().SetEnabled(true);
  const std::string id = chat::actionDebug().AddAction("SetRoute", R"({"intent":"CreateChat"})");
  rig.step();
  EXPECT_EQ(rig.printed().back(), "\nhttps://chat.kivora.example/v2/leave\n");
  chat::actionDebug().FinishAction(id);
  rig.step();
  EXPECT_TRUE(rig.findText("done"));
  rig.picture("chat/debug.png");
  toggle();
  EXPECT_FALSE(rig.findText("POST 200"));
}

}  // namespace
