#include <gtest/gtest.h>

#include "avatar/catalog/CatalogGrid.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/thunks.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace avatar {
namespace {

TEST(AnimationTabs, WhatABundleBringsIsPlayedInTurnWhileItIsTriedOn) {
  site::Site site;
  Rig rig({.site = site.responder()});
  Surroundings around;
  around.session.begin(site.world.userId);
  const ItemId bundle(ItemType::Bundle, "10397");
  around.show(vuxel::make<CatalogCard>({.item = bundle, .size = {110, 200}}));
  (void)thunks::TryOn(around.session, bundle);
  const auto played = [&] { return around.store.state()[slices::TryOn].animation; };
  rig.advance(1);
  rig.picture("catalog-animation-tabs.png");
  std::vector<std::string> shown;
  std::set<std::string> assets;
  for (int i = 0; i < 8; ++i) {
    shown.push_back(rig.find("Animations/Label").get(Text));
    assets.insert(played());
    rig.advance(2);
  }
  EXPECT_EQ(shown, (std::vector<std::string>{"Idle", "Walk", "Run", "Jump", "Fall", "Climb", "Swim", "Idle"}));
  EXPECT_EQ(assets.size(), 7U);
  around.store.dispatch(actions::ClearSelectedItem{});
  rig.step();
  EXPECT_EQ(played(), "");
  rig.advance(3);
  EXPECT_EQ(played(), "");
}

}  // namespace
}  // namespace avatar
