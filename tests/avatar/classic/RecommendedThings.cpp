#include "avatar/classic/RecommendedThings.h"

#include <gtest/gtest.h>

#include "common/account/actions.h"
#include "common/navigation/slices.h"
#include "site/Site.h"

namespace avatar {
namespace {

class RecommendedThingsTest : public testing::Test {
 protected:
  void show(int tab, bool hasOwn) {
    around.session.begin(site.world.userId);
    around.show(vuxel::make<RecommendedThings>({.place = {2, tab}, .width = 375, .hasOwn = hasOwn}));
    rig.advance(2);
  }
  std::string address() const { return getCurrentPage(around.store.state()).detail; }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  Surroundings around;
};

TEST_F(RecommendedThingsTest, LeadToTheirPagesInTheCatalog) {
  show(1, true);
  const Object& items = rig.find("Items");
  ASSERT_GT(items.children().size(), 1U);
  rig.picture("recommended-things.png");
  rig.tap(rig.find("Items/1/Item"));
  rig.advance(1);
  EXPECT_EQ(address().find("https://www.kivora.example/catalog/"), 0U) << address();
}

TEST_F(RecommendedThingsTest, WhoHasNothingIsLedToTheKind) {
  show(1, false);
  EXPECT_FALSE(rig.findText("Recommended"));
  rig.tap(*rig.findText("Shop in Catalog"));
  rig.advance(1);
  EXPECT_EQ(address(), "https://www.kivora.example/catalog/?Category=11&Subcategory=9");
}

TEST_F(RecommendedThingsTest, ATelevisionHasNoShop) {
  rig.host().device.tenFoot = true;
  show(1, false);
  EXPECT_FALSE(rig.findText("Shop in Catalog"));
  show(1, true);
  EXPECT_TRUE(rig.findText("Recommended"));
  EXPECT_FALSE(rig.findText("Shop Now"));
}

}  // namespace
}  // namespace avatar
