#include "avatar/frame/Question.h"

#include <gtest/gtest.h>

#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"

namespace avatar {
namespace {

TEST(Question, EitherLookConfirmsWhenItCanAndCloses) {
  for (const char* const isOfTheDesignSystem : {"false", "true"}) {
    Rig rig({.settings = {{"AvatarExperienceUseUIKivoAlerts", isOfTheDesignSystem}}});
    Surroundings around;
    int confirmed = 0;
    const auto ask = [&](bool canConfirm) {
      around.show(vuxel::make<Question>({.title = "Pirate Hat",
                                         .message = "Would you like one?",
                                         .confirm = "Yes",
                                         .onConfirm = [&] { ++confirmed; },
                                         .canConfirm = canConfirm}));
      rig.step();
    };
    const auto tap = [&](const char* words) {
      rig.tap(*rig.findText(words));
      rig.step();
    };
    around.store.dispatch(actions::SetCentralOverlay{OverlayType::SellItemPrompt});
    ask(false);
    tap("Yes");
    EXPECT_EQ(confirmed, 0);
    ask(true);
    tap("Yes");
    EXPECT_EQ(confirmed, 1);
    EXPECT_TRUE(around.store.state()[slices::CentralOverlay].type) << "who asks knows when it is done";
    tap("Cancel");
    EXPECT_FALSE(around.store.state()[slices::CentralOverlay].type);
  }
}

}  // namespace
}  // namespace avatar
