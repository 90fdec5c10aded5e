#include "avatar/editor/SaveOutfitPrompt.h"

#include <gtest/gtest.h>

#include "avatar/wardrobe/thunks.h"
#include "common/account/actions.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "common/toasts/actions.h"
#include "common/toasts/slices.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace avatar {
namespace {

class SaveOutfitPromptTest : public testing::Test {
 protected:
  SaveOutfitPromptTest() {
    around.session.begin(site.world.userId);
    around.store.dispatch(actions::SetScreenSize{{375, 667}});
    (void)thunks::GetAvatarData(around.session);
    around.store.dispatch(actions::SetCentralOverlay{OverlayType::SaveOutfitPrompt});
    around.show(vuxel::make<SaveOutfitPrompt>({}));
    rig.advance(1);
  }
  std::string name() const { return rig.find("Input").get(Text); }
  void type(const std::string& text) {
    rig.find("Input").set(Text = text);
    rig.step();
  }
  void save() { rig.tap(*rig.findText("Save")); }
  bool isOpen() const { return around.store.state()[slices::CentralOverlay].type.has_value(); }
  std::size_t sent() const {
    return std::ranges::count_if(rig.requests(), [](const auto& request) { return request.url.ends_with("/create"); });
  }

  std::optional<engine::WebAnswer> answer(const engine::WebRequest& request) {
    std::optional<engine::WebAnswer> answer = site.answer(request);
    if (answersAreLost && request.url.ends_with("/create")) answer->reply = httpReply(HttpProblem::TimedOut);
    return answer;
  }

  site::Site site;
  bool answersAreLost = false;
  Rig rig{{.site = [this](const engine::WebRequest& request) { return answer(request); }}};
  Surroundings around;
};

TEST_F(SaveOutfitPromptTest, OnlyANameOfPlainLettersAndDigitsCanBeSaved) {
  const char* const WARNING = "Use only letters, numbers and spaces.";
  const std::pair<const char*, bool> CASES[] = {
      {"Beach Day 2", true}, {"   ", true}, {"Beach_Day", false}, {"Café", false}, {"Wow!", false}};
  EXPECT_FALSE(rig.findText(WARNING));
  for (const auto& [typed, isValid] : CASES) {
    type(typed);
    EXPECT_EQ(name(), typed);
    EXPECT_EQ(!rig.findText(WARNING), isValid) << typed;
  }
  save();
  rig.advance(1);
  EXPECT_EQ(sent(), 0U);
  EXPECT_TRUE(isOpen());
}

TEST_F(SaveOutfitPromptTest, AProposedNameCanBeSavedAtOnce) {
  around.show(vuxel::nothing);
  rig.step();
  around.show(vuxel::make<SaveOutfitPrompt>({.placeholderText = "Beach Day"}));
  rig.step();
  EXPECT_EQ(name(), "Beach Day");
  save();
  rig.advance(1);
  EXPECT_EQ(sent(), 1U);
}

TEST_F(SaveOutfitPromptTest, ANameThatIsTooLongGivesWayToTheLastGoodOne) {
  type(std::string(150, 'a'));
  EXPECT_EQ(name(), "");
  const std::string longest(99, 'a');
  type(longest);
  type(longest + "b");
  EXPECT_EQ(name(), longest);
}

TEST_F(SaveOutfitPromptTest, ACostumeIsSavedOnceHoweverOftenOneTapsAndTheQuestionGoes) {
  const auto release = rig.hold("POST", "*/v1/outfits/create", {.StatusCode = 200, .Body = "{}"});
  type("Sunday");
  save();
  save();
  rig.advance(0.5);
  EXPECT_TRUE(isOpen());
  rig.tap(rig.find("Confirm"));
  rig.advance(0.5);
  release();
  rig.advance(0.5);
  EXPECT_EQ(sent(), 1U);
  EXPECT_FALSE(isOpen());
}

TEST_F(SaveOutfitPromptTest, NothingThatFailedLooksLikeASuccess) {
  type("Sunday");
  rig.answer("POST", "*/v1/outfits/create", 400, R"({"errors":[{"code":1}]})");  // one too many
  save();
  rig.advance(1);
  EXPECT_TRUE(isOpen());
  EXPECT_TRUE(around.store.state()[slices::CurrentToastMessage]);
  around.store.dispatch(actions::SetLocalUserId{"1002"});  // whose avatar has yet to come
  around.store.dispatch(actions::RemoveCurrentToastMessage{});
  save();
  rig.advance(1);
  EXPECT_TRUE(isOpen());
  EXPECT_TRUE(around.store.state()[slices::CurrentToastMessage]);
}

TEST_F(SaveOutfitPromptTest, ACostumeWhoseAnswerIsLostIsSavedOnce) {
  const std::size_t before = site.world.user().outfits.size();
  answersAreLost = true;
  type("Sunday");
  save();
  rig.advance(10);
  EXPECT_EQ(site.world.user().outfits.size(), before + 1);
  EXPECT_EQ(sent(), 1U);
  EXPECT_FALSE(isOpen());
}

TEST_F(SaveOutfitPromptTest, ARefusedNameStaysToBeMended) {
  rig.answer("POST", "*/v1/outfits/create", 400, R"({"errors":[{"code":4}]})");
  type("Rude word");
  save();
  rig.advance(1);
  EXPECT_TRUE(isOpen());
  EXPECT_EQ(name(), "Rude word");
  rig.answer("POST", "*/v1/outfits/create", 200, "{}");
  type("Kind word");
  save();
  rig.advance(1);
  EXPECT_FALSE(isOpen());
}

TEST_F(SaveOutfitPromptTest, OnATurnedPhoneTheNameStandsAboveTheButtons) {
  around.store.dispatch(actions::SetScreenSize{{568, 320}});
  rig.advance(1);
  rig.focus(rig.find("Input"));
  rig.host().keyboard.height.set(152);
  rig.host().keyboard.visible.set(true);
  rig.advance(1);
  const Object& name = rig.find("Input");
  EXPECT_LE(name.get(PositionOnScreen).y + name.get(SizeOnScreen).y, rig.find("Buttons").get(PositionOnScreen).y);
}

}  // namespace
}  // namespace avatar
