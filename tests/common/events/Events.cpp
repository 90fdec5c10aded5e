#include <gtest/gtest.h>

#include "common/events/ExternalEventConnection.h"
#include "common/events/MouseIconOverrideService.h"
#include "common/events/NotificationType.h"
#include "engine/Rig.h"
#include "packages/vuxel/Tree.h"

namespace {

TEST(ExternalEventConnection, HearsItsEventWhileItIsMounted) {
  Rig rig;
  Signal<int> first;
  Signal<int> second;
  std::string heard;
  const Callback<void(int)> letter = [&](int n) { heard += static_cast<char>('a' + n); };
  const Callback<void(int)> digit = [&](int n) { heard += std::to_string(n); };
  const auto fire = [&] {
    first.fire(1);
    second.fire(2);
    return std::exchange(heard, "");
  };
  {
    vuxel::Tree tree(ExternalEventConnection(first, letter, vuxel::Frame()), rig.engine().root().ref(), "Tree");
    EXPECT_EQ(rig.find("Tree").kind(), Kind::Frame);
    EXPECT_EQ(fire(), "b");
    tree.update(ExternalEventConnection(second, letter, vuxel::Frame()));
    rig.step();
    EXPECT_EQ(fire(), "c");
    tree.update(ExternalEventConnection(second, digit, vuxel::Frame()));
    rig.step();
    EXPECT_EQ(fire(), "2");
  }
  EXPECT_EQ(fire(), "");
}

TEST(MouseIconOverrideService, TheNewestWinsAndTheOthersWaitBeneathIt) {
  using enum PointerOverride;
  using namespace MouseIconOverrideService;
  Rig rig;
  const auto& pointer = rig.engine().input().pointerOverride;
  push("A", Shown);
  push("B", Hidden);
  EXPECT_THROW(push("A", Hidden), Error);
  pop("A");
  EXPECT_EQ(pointer.get(), Hidden);
  EXPECT_THROW(pop("A"), Error);
  EXPECT_EQ(pointer.get(), Hidden);
  pop("B");
  EXPECT_EQ(pointer.get(), None);
}

TEST(MouseIconOverrideService, WithoutTheStackEachCallCountsAtOnce) {
  Rig rig({.settings = {{"UseCursorOverrideManager", "false"}}});
  const auto& pointer = rig.engine().input().pointerOverride;
  MouseIconOverrideService::push("A", PointerOverride::Hidden);
  MouseIconOverrideService::push("A", PointerOverride::Shown);
  EXPECT_EQ(pointer.get(), PointerOverride::Shown);
  MouseIconOverrideService::pop("B");
  EXPECT_EQ(pointer.get(), PointerOverride::None);
}

TEST(NotificationNumbers, TheHostsWin) {
  Rig rig;
  rig.host().native.setNotificationTypes({{"APP_READY", 77}});
  EXPECT_EQ(numberOf(NotificationType::APP_READY), 77);
  EXPECT_EQ(numberOf(NotificationType::NATIVE_SHARE), std::nullopt);
}

TEST(NotificationNumbers, WithoutAHostListTheyAreOurs) {
  const Rig rig;
  EXPECT_EQ(numberOf(NotificationType::APP_READY), 10);
  EXPECT_EQ(numberOf(NotificationType::NATIVE_SHARE), 32);
}

}  // namespace
