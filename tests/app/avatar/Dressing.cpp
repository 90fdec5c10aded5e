#include <gmock/gmock.h>

#include "app/UniversalApp.h"
#include "avatar/pages/Category.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace app {
namespace {

using avatar::PageTable;

// Somebody dresses, signs out, and gives the device to somebody else: with either editor.
class Dressing : public testing::TestWithParam<PageTable> {
 protected:
  Dressing() {
    rig.host().screen.viewport.set({768, 1280});
    rig.host().players.local.set(engine::LocalPlayer{.id = MIRA, .name = "MiraStone"});
    program = start(rig.engine());
    rig.advance(2);
    tap("Tabs/AvatarEditor");
  }
  bool isRedesigned() const { return GetParam() == PageTable::Redesigned; }
  void tap(const std::string& path) {
    rig.tap(rig.find(path));
    rig.advance(1);
  }
  void open(avatar::PagePlace place) {
    const std::string category = std::to_string(place.category), tab = std::to_string(place.tab);
    if (!isRedesigned()) tap("Menu/Categories/Open");  // folded
    tap(isRedesigned() ? "Categories/Row/Entries/" + category : "Categories/Categories/" + category);
    if (place.tab > 0) tap((isRedesigned() ? "Tabs/" : "Strip") + category + "/Row/Entries/" + tab);
  }
  void tapCard(int index) { tap(CARDS + std::to_string(index) + "/Item"); }
  const site::Avatar& saved(const UserId& user) const { return site.world.people.at(user).avatar; }
  long hats() const {
    return std::ranges::count_if(saved(MIRA).items,
                                 [&](const std::string& id) { return site.world.items.at(id).type == "Hat"; });
  }

  const UserId MIRA = "1001", INES = "1007";
  const std::string CARDS = isRedesigned() ? "Items/" : "Things/";
  site::Site site;
  Rig rig{{.settings = {{"UniAppEnableAERedesign3", isRedesigned() ? "true" : "false"}}, .site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_P(Dressing, WhatOnePersonWearsIsKeptAndNeverAnothersAvatar) {
  open(*placeOf(GetParam(), AssetType::Hat));
  for (const int card : {1, 2, 3, 4}) tapCard(card);
  EXPECT_EQ(bool(rig.findText("You can wear up to 3 hats at a time.")), isRedesigned());
  tap("Tabs/Home");
  EXPECT_EQ(hats(), 3);

  tap("Tabs/AvatarEditor");
  open(*placeOf(GetParam(), BundleType::BodyParts));
  tapCard(3);
  EXPECT_TRUE(rig.find(CARDS + "3/Item").findBelow(isRedesigned() ? "Selection" : "Worn"));
  rig.advance(6);
  const std::vector<std::string> costume = saved(MIRA).items;
  EXPECT_NE(hats(), 3);
  if (isRedesigned()) {
    tap("Minimize");  // what is far below is seen, too
    open({2, 0});
    rig.drag(rig.find("Tabs/2/Row"), {-2000, 0});
    rig.advance(1);
    open({2, 10});
  } else {
    open({3, 2});
  }
  rig.tap(*rig.findText("R6"));
  rig.advance(1);

  const std::vector<std::string> hers = saved(INES).items;
  tap("Tabs/More");
  tap("LogOut/Row");
  tap("Buttons/Confirm");
  rig.advance(2);
  EXPECT_EQ(saved(MIRA).type, "R6") << "it was saved on the way out";
  EXPECT_EQ(saved(MIRA).items, costume);

  tap("LogIn");
  rig.focus(rig.find("Name/Input"));
  rig.type(site.world.people.at(INES).name);
  rig.advance(0.1);
  rig.focus(rig.find("Password/Input"));
  rig.type("sing-along");
  rig.advance(0.1);
  tap("Form/LogIn");
  rig.advance(3);
  tap("Tabs/AvatarEditor");
  rig.advance(20);
  EXPECT_EQ(saved(INES).items, hers);
  EXPECT_EQ(saved(INES).type, "R15");
  open(*placeOf(GetParam(), AssetType::Hat));
  tapCard(0);
  rig.advance(6);
  EXPECT_NE(saved(INES).items, hers);
  EXPECT_EQ(saved(MIRA).items, costume);
}

INSTANTIATE_TEST_SUITE_P(Editors, Dressing, testing::Values(PageTable::Classic, PageTable::Redesigned),
                         [](const auto& editor) { return std::string(toText(editor.param)); });

}  // namespace
}  // namespace app
