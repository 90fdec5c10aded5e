#include "tests/shell/ShellFixture.h"

namespace {

class AvatarEditorTest : public ShellTest {
 protected:
  AvatarEditorTest() {
    start();
    press({KeyCode::ButtonA, KeyCode::ButtonB, KeyCode::DPadRight, KeyCode::ButtonY});
    rig.advance(2);
  }
  const site::Avatar& saved() { return site.world.people.at("1001").avatar; }
  long hats() {
    return std::ranges::count_if(saved().items,
                                 [this](const std::string& id) { return site.world.items.at(id).type == "Hat"; });
  }
};

using enum KeyCode;

TEST_F(AvatarEditorTest, DressesTheFigureAndSavesItOnTheWayOut) {
  ASSERT_TRUE(shows("Clothing"));
  press({DPadDown, ButtonA, ButtonA});  // hats
  for (int hat = 0; hat < 4; ++hat) press({DPadRight, ButtonA});
  rig.advance(6);
  EXPECT_EQ(hats(), 3);
  const auto before = saved().items;

  press({ButtonB, ButtonB, DPadDown, DPadDown, DPadDown, DPadDown, ButtonA, ButtonA, DPadRight, ButtonA});  // costumes
  press({ButtonSelect});
  EXPECT_TRUE(shows("Switch to R15"));
  press({ButtonB, ButtonB});
  EXPECT_TRUE(shows("Costumes"));
  press({ButtonB});
  EXPECT_TRUE(shows("Avatar Editor"));
  rig.advance(1);
  EXPECT_NE(saved().items, before);
  EXPECT_EQ(saved().type, "R6");
}

TEST_F(AvatarEditorTest, ATabThatIsPressedTwiceInAHurryOnlyOpens) {
  press({DPadDown, DPadDown, DPadDown, DPadDown, DPadDown, ButtonA, DPadDown});  // costumes
  const auto before = saved().items;
  press(ButtonA, 0.15);
  press(ButtonA, 6);
  EXPECT_EQ(saved().items, before);
  press(ButtonA, 6);
  EXPECT_NE(saved().items, before);
}

TEST_F(AvatarEditorTest, WhoHasTakenOffEverythingIsToldWhyNothingOpens) {
  press({ButtonA, ButtonA, ButtonA, DPadRight, ButtonA, DPadRight, ButtonA});  // three in a row
  press({DPadDown, ButtonA, DPadLeft, ButtonA, DPadLeft, ButtonA, DPadDown, ButtonA, DPadRight, ButtonA});
  press({ButtonB, ButtonA});
  EXPECT_TRUE(shows("You're not wearing any items."));
}

TEST_F(AvatarEditorTest, TheFullViewLeavesTheSelectionWhereItWas) {
  press({DPadDown, ButtonA, DPadDown, ButtonA, DPadRight});  // the second shirt
  const ObjectRef selected = rig.engine().selection().get();
  ASSERT_TRUE(selected);
  press({ButtonR3});
  EXPECT_FALSE(rig.engine().selection().get());
  press({ButtonSelect, ButtonA, DPadLeft, ButtonB});
  EXPECT_EQ(rig.engine().selection().get(), selected);
  EXPECT_TRUE(shows("Switch to R6"));
}

TEST_F(AvatarEditorTest, ItsHintsHaveRoomInEveryLanguage) {
  for (const char* const language : {"de-de", "it-it", "vi-vn", "es-es", "ru-ru", "fr-fr"}) {
    rig.host().locale.current.set(language);
    for (int view = 0; view < 2; ++view) {
      press({ButtonR3});
      for (const Rig::Shown& shown : rig.dump()) {
        if (!shown.text.empty() && shown.path.find("/Hints/") != std::string::npos)
          EXPECT_TRUE(shown.object->get(TextFitsBox)) << shown.text;
      }
    }
  }
}

TEST_F(AvatarEditorTest, ASliderTakesTheGamepadsSteps) {
  press({DPadDown, DPadDown, ButtonA, DPadDown, ButtonA, DPadLeft, DPadLeft});
  EXPECT_TRUE(shows("98%"));
  rig.stick(1, {-1, 0});
  rig.advance(0.6);
  rig.stick(1, {});
  rig.advance(1);
  EXPECT_TRUE(shows("94%"));  // two steps at once, and the same again
}

TEST_F(AvatarEditorTest, WhatIsNotSavedYetGoesBeforeASignOut) {
  press({DPadDown, ButtonA, ButtonA, DPadRight, ButtonA});
  const auto before = saved().items;
  press({DPadRight, ButtonA, ButtonSelect});
  ASSERT_EQ(saved().items, before);
  site.delay = 0.3;
  console.fire("signedOut", {Json(3)});
  rig.advance(0.2);
  EXPECT_FALSE(shows("Press"));
  rig.advance(2);
  EXPECT_NE(saved().items, before);
  EXPECT_EQ(saved().type, "R6");
  EXPECT_FALSE(shows("Clothing"));
}

TEST_F(AvatarEditorTest, HearsOfTheConnectionAndOfWhatIsBoughtElsewhere) {
  press({DPadDown, ButtonA, ButtonA});  // hats
  const auto showsHat = [this] {
    return std::ranges::any_of(rig.dump(),
                               [](const Rig::Shown& one) { return one.image.find("10006") != std::string::npos; });
  };
  EXPECT_FALSE(showsHat());
  site.world.people.at("1001").items.push_back("10006");
  rig.fire("host.event",
           {"AvatarAssetOwnershipNotifications", "", R"({"Type":"Grant","AssetId":10006,"AssetTypeId":8})"});
  rig.advance(1);
  EXPECT_TRUE(showsHat());
  site.world.line.setOpen(false);
  rig.advance(1);
  EXPECT_TRUE(shows("No network connection."));
}

TEST_F(AvatarEditorTest, SignsOutWithTheUser) {
  press({DPadDown, ButtonA});
  console.fire("signedOut", {Json(3)});
  rig.advance(1);
  EXPECT_FALSE(shows("Hats"));
  press({ButtonA, ButtonA});
  press({ButtonB, DPadRight, ButtonY});
  rig.advance(2);
  EXPECT_TRUE(shows("Clothing"));
  EXPECT_FALSE(shows("Hats"));
}

}  // namespace
