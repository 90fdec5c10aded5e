#include "shell/packages/Outfits.h"

#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "packages/gamepad/Section.h"
#include "shell/packages/OutfitTile.h"
#include "site/Site.h"

namespace {

TEST(OutfitTile, PutsAnOutfitOn) {
  site::Site site;
  Rig rig({.viewport = {400, 400}, .site = site.responder()});
  Surroundings around;
  around.session.begin("1001");
  (void)shell::thunks::FetchOutfits(around.session);
  rig.advance(0.5);
  const auto outfits = [&] { return around.store.state()[shell::slices::SavedOutfits]; };
  ASSERT_GT(outfits().all.size(), 1U);
  const shell::SavedOutfit outfit = outfits().all.back();
  around.show(
      vuxel::make<gamepad::Section>({.children = {{"Tile", vuxel::make<shell::OutfitTile>({.outfit = outfit})}}}));
  rig.advance(0.5);
  EXPECT_TRUE(rig.findText(outfit.name));

  rig.answer("POST", "*/wear", {httpReply(200, R"({"success":false})")}, 1);
  rig.pad(KeyCode::ButtonA);
  rig.advance(0.5);
  EXPECT_EQ(outfits().worn, "");
  rig.pad(KeyCode::ButtonA);
  rig.advance(0.5);
  EXPECT_EQ(outfits().worn, outfit.id);
  EXPECT_EQ(site.world.people.at("1001").avatar.items, site.world.outfits.at(outfit.id).items);
}

TEST(Outfits, AreThoseThatHaveComeThoughThereAreMore) {
  site::Site site;
  Rig rig({.site = site.responder()});
  Surroundings around;
  around.session.begin("1001");
  Json::List outfits;
  for (int i = 1; i <= 20; ++i) outfits.push_back(Json::record({{"id", i}, {"name", "Outfit"}}));
  rig.answer("GET", "*/outfits?page=1&*", 200, Json::record({{"data", outfits}}).dump());
  rig.answer("GET", "*/outfits?page=2&*", 400, "{}");
  const auto fetch = [&] {
    (void)shell::thunks::FetchOutfits(around.session);
    rig.advance(0.5);
    return around.store.state()[shell::slices::SavedOutfits].all.size();
  };
  EXPECT_EQ(fetch(), 20U);
  rig.answer("GET", "*/outfits?page=2&*", 200, R"({"data":[{"id":21,"name":"The last"}]})");
  EXPECT_EQ(fetch(), 21U);
  rig.answer("GET", "*/outfits?page=2&*", 400, "{}");
  EXPECT_EQ(fetch(), 21U) << "what is known stays";
}

}  // namespace
