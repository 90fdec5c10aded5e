#include "avatar/catalog/CatalogGrid.h"

#include <gtest/gtest.h>

#include "common/catalog/actions.h"
#include "common/catalog/slices.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"

namespace avatar {
namespace {

TEST(CatalogGrid, PlaceholdersStandWhereThingsWillBe) {
  Rig rig;
  Surroundings around;
  const auto show = [&](RetrievalStatus status) {
    around.show(vuxel::make<CatalogGrid>(
        {.list = "hats", .width = 375, .status = status, .onFetch = [] { return Promise<Done>(); }}));
    rig.step();
  };
  show(RetrievalStatus::Fetching);
  const Vector2 place = rig.find("Coming/4/Item").get(PositionOnScreen);
  rig.tap(rig.find("Coming/4/Item"));  // does nothing
  rig.picture("catalog-coming.png");
  around.store.dispatch(
      actions::SetCatalogList{"hats", share(CatalogList{.items = std::vector<ItemId>(5, AssetId("12"))})});
  show(RetrievalStatus::Done);
  EXPECT_EQ(rig.find("Items/4/Item").get(PositionOnScreen), place);
  EXPECT_FALSE(rig.engine().root().findBelow("Coming"));
  EXPECT_FALSE(rig.engine().root().findBelow("5"));
}

TEST(CatalogGrid, AnOldListBeginsAnewUnlessALaterPageIsOnItsWay) {
  Rig rig;
  Surroundings around;
  const auto open = [&](RetrievalStatus status) {
    int fetched = 0;
    around.store.dispatch(
        actions::SetCatalogList{"hats", share(CatalogList{.items = std::vector<ItemId>(5, AssetId("12"))})});
    const auto fetch = [&] {
      ++fetched;
      return Promise<Done>::resolve({});
    };
    around.show(vuxel::make<CatalogGrid>({.list = "hats", .width = 375, .status = status, .onFetch = fetch}));
    rig.step();
    around.show(vuxel::nothing);
    const bool isOutdated = around.store.state()[slices::CatalogLists].get("hats")->isOutdated;
    EXPECT_EQ(fetched, isOutdated ? 1 : 0);
    return isOutdated;
  };
  rig.advance(900, 1);
  EXPECT_FALSE(open(RetrievalStatus::Fetching));
  EXPECT_TRUE(open(RetrievalStatus::Done));
}

TEST(CatalogGrid, AReducedThingIsNotCalledNew) {
  Rig rig;
  Surroundings around;
  const ItemId hat = AssetId("12");
  const CatalogItem item{.id = hat, .name = "Hat", .price = 5, .isNew = true, .isReduced = true};
  around.store.dispatch(actions::SetCatalogItems{{{hat, share(item)}}});
  around.show(vuxel::make<CatalogCard>({.item = hat, .size = {100, 160}}));
  rig.step();
  EXPECT_TRUE(rig.findText("Sale"));
  EXPECT_FALSE(rig.findText("New"));
}

}  // namespace
}  // namespace avatar
