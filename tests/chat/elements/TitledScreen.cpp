#include "chat/elements/TitledScreen.h"

#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Rig.h"

namespace chat {
namespace {

TEST(TitledScreen, ATitleBetweenManyButtonsShrinksBeforeItIsCut) {
  Rig rig{{.viewport = {247, 375}}};  // beside the open conversation, on a turned phone
  Surroundings around;
  const vuxel::Element button = vuxel::Frame({Size = 44});
  around.show(vuxel::make<TitledScreen>(
      {.title = "チャット", .buttons = {{"Search", button}, {"Create", button}, {"Notifications", button}}}));
  rig.advance(0.1);
  EXPECT_TRUE(rig.findText("チャット"));
}

}  // namespace
}  // namespace chat
