#include "widgets/alerts/AlertDialog.h"

#include <gtest/gtest.h>

#include "tests/widgets/Stage.h"

namespace {

using namespace vuxel;
using widgets::AlertDialogProps;

TEST(AlertDialog, GivesTheButtonWhatWasTypedAndCheckedAndClosesWhenItIsDone) {
  Stage stage;
  stage.rig.host().screen.viewport.set({375, 667});
  std::vector<std::pair<AlertDialogProps::Texts, AlertDialogProps::Checks>> answers;
  int opened = 0, closed = 0;
  const auto save = [&](const AlertDialogProps::Texts& texts, const AlertDialogProps::Checks& checks) {
    answers.emplace_back(texts, checks);
    return texts.at("name").empty();
  };
  stage.show([&] {
    return make<widgets::AlertDialog>(
        {.title = "Name Costume",
         .bodyText = "Choose a name for your new costume.",
         .fields = {{.key = "name", .belowText = "Up to 25 letters", .warningText = "The name is taken"}},
         .checks = {{.key = "wear", .text = "Wear it at once"}, {.key = "share", .text = "Show it to friends"}},
         .buttons =
             {{{.text = "Cancel", .isSecondary = true, .onActivated = [](const auto&, const auto&) { return false; }},
               {.text = "Create", .onActivated = save}}},
         .onOpen = [&] { ++opened; },
         .onClose = [&] { ++closed; }});
  });
  EXPECT_EQ(opened, 1);
  const auto press = [&](const char* words) {
    stage.rig.tap(*stage.rig.findText(words));
    stage.rig.step();
  };
  press("Create");  // without a name it stays
  EXPECT_EQ(closed, 0);
  stage.rig.find("Input").set(Text = "Pirate");
  press("Wear it at once");
  stage.rig.picture("alert-dialog.png");
  press("Create");
  EXPECT_EQ(closed, 1);
  ASSERT_EQ(answers.size(), 2U);
  EXPECT_EQ(answers[1].first, (AlertDialogProps::Texts{{"name", "Pirate"}}));
  EXPECT_EQ(answers[1].second, (AlertDialogProps::Checks{{"wear", true}, {"share", false}}));
  EXPECT_EQ(opened, 1);
  press("Create");  // what was typed is gone
  EXPECT_EQ(answers[2].first.at("name"), "");
  EXPECT_FALSE(answers[2].second.at("wear"));
}

}  // namespace
