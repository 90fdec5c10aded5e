#include "chat/elements/NameLabel.h"

#include <gtest/gtest.h>

#include "base/Json.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"

namespace chat {
namespace {

TEST(NameLabel, ShowsAnAliasOnlyWhereSomeOfItCanBeRead) {
  Rig rig;
  Surroundings around{
      vuxel::make<NameLabel>({.name = "commodore_crumb", .alias = "(Theodora)", .attributes = {Size = {WHOLE, 25}}})};
  const auto showsAliasIn = [&](double width) {
    rig.set("screen.viewport", Json::List{width, 480});
    rig.advance(0.1);
    return rig.find("Alias").get(Visible);
  };
  EXPECT_TRUE(showsAliasIn(375));
  EXPECT_FALSE(showsAliasIn(200)) << "There is room for dots alone";
  EXPECT_TRUE(showsAliasIn(375));
}

}  // namespace
}  // namespace chat
