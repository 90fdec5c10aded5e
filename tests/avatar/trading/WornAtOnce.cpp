#include <gtest/gtest.h>

#include "avatar/trading/BuyItem.h"
#include "avatar/wardrobe/detailsPages.h"
#include "common/account/thunks.h"
#include "common/catalog/slices.h"
#include "common/catalog/thunks.h"
#include "common/navigation/slices.h"
#include "common/toasts/slices.h"
#include "tests/avatar/wardrobe/WardrobeTest.h"

namespace avatar {
namespace {

class WornAtOnce : public WardrobeTest {
 protected:
  void buy(const AssetId& hat) {
    site.world.user().tokka = 100'000;
    result(thunks::FetchItemData(session, hat));
    const std::string product = valueOf(slices::CatalogItems).get(hat)->productId;
    result(thunks::BuyItem(session, product, offerOf(store.state(), hat), true));
  }
  bool isOn(const AssetId& hat) const {
    return valueOf(slices::Avatar) && isWorn(*valueOf(slices::Avatar)->worn, AssetType::Hat, hat);
  }
};

TEST_F(WornAtOnce, WhatIsBoughtIsPutOnWhenTheAvatarComes) {
  rig.answer("GET", "*/v1/avatar", {httpReply(500, "{}")}, 1);
  EXPECT_THROW(result(thunks::GetAvatarData(session)), Failure);
  buy("10006");
  rig.advance(5);
  EXPECT_TRUE(isOn("10006"));
}

TEST_F(WornAtOnce, WhatTheBuyerLooksAtNextStaysOpen) {
  result(thunks::GetAvatarData(session));
  thunks::OpenNewItemDetailsPage(store, AssetId("10008"));
  (void)thunks::TryOn(session, AssetId("10008"));
  buy("10006");
  EXPECT_TRUE(isOn("10006"));
  EXPECT_EQ(valueOf(slices::TryOn).item, AssetId("10008"));
  EXPECT_EQ(getCurrentPage(store.state()).detail, ItemId(AssetId("10008")).text());
}

TEST_F(WornAtOnce, WhoWearsThreeHatsStillReadsThatTheFourthIsTheirs) {
  use(Editor::Redesigned);
  result(thunks::GetAvatarData(session));
  for (const char* const hat : {"1", "2"}) thunks::ToggleEquipAsset(store, AssetType::Hat, hat);
  buy("10006");
  EXPECT_FALSE(isOn("10006"));
  EXPECT_EQ(valueOf(slices::CurrentToastMessage)->toastMessage, "Feature.Catalog.Label.Purchased");
}

}  // namespace
}  // namespace avatar
