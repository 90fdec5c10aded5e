#include "avatar/frame/MissingFigure.h"

#include <gtest/gtest.h>

#include "avatar/wardrobe/thunks.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace avatar {
namespace {

TEST(MissingFigure, SaysThatTheAvatarCouldNotBeLoadedAndTriesAgain) {
  site::Site site;
  Rig rig({.viewport = {375, 250}, .site = site.responder()});
  Surroundings around;
  around.session.begin(site.world.userId);
  const char* const MESSAGE = "Your avatar could not be loaded.";
  rig.answer("GET", "*/v1/avatar", {httpReply(400, "{}")}, 1);
  around.show(vuxel::make<MissingFigure>({}));
  EXPECT_FALSE(rig.findText(MESSAGE));
  (void)thunks::GetAvatarData(around.session);
  rig.advance(1);
  EXPECT_TRUE(rig.findText(MESSAGE));
  rig.tap(rig.find("Retry"));
  rig.advance(2);
  EXPECT_TRUE(around.store.state()[slices::Avatar]);
  EXPECT_FALSE(rig.findText(MESSAGE));
}

}  // namespace
}  // namespace avatar
