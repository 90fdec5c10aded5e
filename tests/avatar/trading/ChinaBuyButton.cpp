#include "avatar/trading/ChinaBuyButton.h"

#include <gtest/gtest.h>

#include "avatar/catalog/ChinaCatalogGrid.h"
#include "common/account/actions.h"
#include "common/account/thunks.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace avatar {
namespace {

TEST(ChinaBuyButton, BuysABundleThatOneCanPay) {
  site::Site site;
  Rig rig({.site = site.responder()});
  Surroundings around;
  around.session.begin(site.world.userId);
  around.store.dispatch(actions::SetLocalUserId{site.world.userId});
  const auto show = [&](const char* bundle) {
    around.show(vuxel::make<ChinaBuyButton>({.bundle = bundle, .attributes = {Size = {200, 44}, Name = "Buy"}}));
    rig.advance(1);
  };
  const auto bought = [&] {
    return std::ranges::count_if(rig.requests(), [](const auto& request) { return request.method == "POST"; });
  };
  show("10405");  // costs more than there is
  ASSERT_TRUE(rig.findText("380"));
  rig.tap(*rig.findText("380"));
  rig.advance(1);
  EXPECT_EQ(bought(), 0);
  site.world.user().tokka = 400;
  (void)::thunks::ApiFetchEconomyCurrency(around.session);
  rig.advance(1);
  rig.tap(*rig.findText("380"));
  rig.tap(*rig.findText("380"));
  rig.advance(2);
  EXPECT_EQ(bought(), 1);
  EXPECT_EQ(site.world.user().tokka, 20);
  EXPECT_TRUE(rig.findText("Owned"));
  show("10389");
  EXPECT_TRUE(rig.findText("Owned"));
}

TEST(ChinaCatalogGrid, ShowsBundlesFirst) {
  site::Site site;
  Rig rig({.site = site.responder()});
  std::vector<ItemId> shown;
  Surroundings around(vuxel::make<ChinaCatalogGrid>({.bundleIds = {"10389", "10397"},
                                                     .assetIds = {"10001", "10002"},
                                                     .thumbnailSize = "420",
                                                     .cardSize = {100, 100},
                                                     .renderItem = [&](const ItemId& item, std::size_t) {
                                                       shown.push_back(item);
                                                       return vuxel::nothing;
                                                     }}));
  rig.advance(1);
  EXPECT_EQ(shown, (std::vector<ItemId>{BundleId("10389"), BundleId("10397"), AssetId("10001"), AssetId("10002")}));
  const std::string thumbnails = "https://thumbnails.kivora.example/v1/";
  EXPECT_EQ(rig.requests().front().url,
            thumbnails + "bundles/thumbnails?bundleIds=10389,10397&size=420x420&format=png");
  EXPECT_EQ(rig.requests().back().url, thumbnails + "assets?assetIds=10001&assetIds=10002&size=420x420&format=png");
}

}  // namespace
}  // namespace avatar
