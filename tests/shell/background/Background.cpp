#include "shell/background/Background.h"

#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "engine/scene/Scene.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"

namespace {

using namespace vuxel;

class BackgroundTest : public testing::Test {
 protected:
  std::string zone() {
    for (const Object* const child : rig.engine().scene().world().children()) {
      if (child->kind() == Kind::Model) return child->get(Name);
    }
    return "";
  }
  double contrast() { return rig.engine().scene().lighting().get(Contrast); }
  Transform camera() { return rig.engine().scene().camera().get(Pose); }
  void pass(double seconds) { rig.advance(seconds, 0.1); }

  Rig rig{{.viewport = {1920, 1080}}};
  std::vector<std::shared_ptr<engine::Playing>> sounds;
  Connection heard = rig.host().sounds.played.connect([this](const auto& sound) { sounds.push_back(sound); });
  Surroundings around{make<shell::Background>({})};
};

TEST_F(BackgroundTest, FliesThroughThreeWorldsInTurn) {
  pass(1);
  EXPECT_GT(rig.engine().scene().lighting().get(Blur), 40);  // the first one comes out of the blur, too
  pass(4);
  EXPECT_EQ(zone(), "City");
  EXPECT_NEAR(contrast(), 0.5, 0.01);
  pass(53);
  EXPECT_NEAR(contrast(), 0.5, 0.01);
  pass(2.2);  // out of focus where one world gives way to the next
  EXPECT_LT(contrast(), -0.8);
  pass(2);
  EXPECT_EQ(zone(), "Space");
  EXPECT_NEAR(contrast(), 0.5, 0.01);
  pass(60);
  EXPECT_EQ(zone(), "Volcano");
  pass(60);
  EXPECT_EQ(zone(), "City");
}

TEST_F(BackgroundTest, LeavesTheSceneToTheAvatarEditor) {
  pass(5);
  around.store.dispatch(shell::actions::OpenScreen{{.screen = shell::Screen::AvatarEditor}});
  pass(0.1);
  EXPECT_EQ(zone(), "");
  const Transform before = camera();
  pass(1);
  EXPECT_EQ(camera(), before);
  EXPECT_EQ(rig.engine().scene().lighting().get(Blur), 0);
  around.store.dispatch(shell::actions::CloseScreen{around.store.state()[shell::slices::Screens].front().number});
  pass(1);
  EXPECT_EQ(zone(), "Space");
  EXPECT_NE(camera(), before);
}

TEST_F(BackgroundTest, TurnsWithTheStickUntilSomebodyIsSignedIn) {
  pass(5);
  const Transform ahead = camera();
  rig.stick(2, {1, 0});
  pass(2);
  const double turnedAway = dot(camera().right, ahead.back);
  rig.stick(2, {0, 0});
  pass(4);
  EXPECT_GT(std::abs(turnedAway), std::abs(dot(camera().right, ahead.back)) + 0.03);
}

TEST_F(BackgroundTest, MusicGrowsQuietOnceItHasBeenHeard) {
  ASSERT_EQ(sounds.size(), 1u);
  EXPECT_DOUBLE_EQ(sounds[0]->volume.get(), 0.33);
  sounds[0]->looped.fire();
  pass(4);
  EXPECT_DOUBLE_EQ(sounds[0]->volume.get(), 0.1);
}

TEST(Zones, TrainsLeaveWhenTheirTimeHasCome) {
  Rig rig;
  const shell::Zone city = shell::makeZone("City");
  const auto heads = [&] {
    std::vector<Vector3> all;
    for (Object* const child : city.model->children()) {
      if (child->get(Name) == "Train") all.push_back(child->find("Parts/Wagon1")->get(Pose).position);
    }
    return all;
  };
  const std::vector<Vector3> waiting = heads();
  ASSERT_EQ(waiting.size(), 5u);
  const auto haveLeft = [&](double seconds) {
    city.moved(seconds);
    std::string all;
    for (std::size_t i = 0; i < 5; ++i) all += heads()[i] == waiting[i] ? '.' : '*';
    return all;
  };
  EXPECT_EQ(haveLeft(0), "*....");
  EXPECT_EQ(haveLeft(2.6), "*...*");
  EXPECT_EQ(haveLeft(3.1), "**..*");
  EXPECT_EQ(haveLeft(5.6), "*****");
  city.model->destroy();
}

TEST(Zones, ALightningThatWasLeftIsGone) {
  const Rig rig;
  shell::Zone zone = shell::makeZone("Volcano");
  const auto isLit = [&] {
    return std::ranges::any_of(zone.model->find("Lightning")->children(),
                               [](const Object* flash) { return flash->get(Transparency) == 0; });
  };
  double seconds = 0;
  while (!isLit()) zone.moved(seconds += 0.1);
  zone.moved(0);
  EXPECT_FALSE(isLit());
}

}  // namespace
