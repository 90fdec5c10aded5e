#include <gtest/gtest.h>

#include "chat/dialogs/ConfirmationDialog.h"
#include "chat/dialogs/OptionDialog.h"
#include "chat/dialogs/TextInputDialog.h"
#include "chat/records/actions.h"
#include "chat/records/slices.h"
#include "common/program/Surroundings.h"
#include "common/screen/actions.h"
#include "engine/Rig.h"

namespace chat {
namespace {

using namespace vuxel;

class DialogsTest : public testing::Test {
 protected:
  void show(const Element& dialog) {
    around.store.dispatch(::actions::SetScreenSize{{375, 667}});
    around.store.dispatch(actions::SetRoute{Intent::Conversation});
    around.store.dispatch(actions::SetRoute{Intent::GenericDialog});
    around.show(dialog);
    rig.advance(1);
  }
  void tap(const char* shown) {
    rig.tap(*rig.findText(shown));
    rig.advance(0.1);
  }
  std::size_t screens() const { return around.store.state()[slices::Location].history.size(); }

  Rig rig;
  Surroundings around;
  std::string answer = "none";
};

TEST_F(DialogsTest, AQuestionIsAnsweredOnce) {
  show(make<ConfirmationDialog>({.titleText = "Leave?",
                                 .messageText = "For good",
                                 .confirmText = "Leave",
                                 .cancelText = "Stay",
                                 .onConfirmed = [this] { answer = "left"; }}));
  tap("For good");
  EXPECT_EQ(screens(), 3u);
  tap("Stay");
  tap("Stay");
  tap("Leave");
  EXPECT_EQ(screens(), 2u);  // what it asked about is still there
  EXPECT_EQ(answer, "none");
}

TEST_F(DialogsTest, ATextMayBeAsLongAsItsBytesAllow) {
  show(make<TextInputDialog>(
      {.titleText = "Name", .startText = "Büro", .maxBytes = 6, .onSaved = [this](const std::string& text) {
         answer = text;
       }}));
  EXPECT_TRUE(rig.findText("5/6"));
  rig.focus(rig.find("Box/Input"));
  rig.step();
  rig.type("ß");
  rig.advance(0.1);
  EXPECT_TRUE(rig.findText("7/6"));
  tap("Save");
  rig.focus(rig.find("Box/Input"));
  rig.step();
  rig.key(KeyCode::Return);
  rig.advance(0.1);
  EXPECT_EQ(screens(), 3u);
  rig.find("Box/Input").set(Text = "");
  rig.focus(rig.find("Box/Input"));
  rig.advance(0.1);
  rig.key(KeyCode::Return);
  rig.advance(0.1);
  EXPECT_EQ(answer, "");
  EXPECT_EQ(screens(), 2u);
}

TEST_F(DialogsTest, AnOptionIsCarriedOutAfterTheSheetHasGone) {
  show(make<OptionDialog>({.options = {{.text = "Report", .onSelect = [this] { answer = std::to_string(screens()); }},
                                       {.text = "Remove"}}}));
  rig.picture("options.png");
  tap("Report");
  tap("Remove");
  EXPECT_EQ(answer, "2");
  EXPECT_EQ(screens(), 2u);
}

}  // namespace
}  // namespace chat
