#include "app/game_details/GameFavoriteButton.h"

#include <gtest/gtest.h>

#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

TEST(GameFavoriteButton, ATapMakesTheGameAFavoriteAndASecondOneEndsThat) {
  site::Site site;
  Rig rig{{.viewport = {375, 60}, .site = site.responder()}};
  rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId});
  Surroundings around;
  around.show(vuxel::make<app::GameFavoriteButton>({.universeId = "3001"}));
  rig.advance(0.1);
  for (const char* shown : {"Favorited", "Favorite"}) {
    rig.tap({180, 30});
    rig.advance(0.1);
    EXPECT_TRUE(rig.findText(shown));
  }
}

}  // namespace
