#include "avatar/catalog/CatalogGrid.h"

#include <gtest/gtest.h>

#include "common/catalog/actions.h"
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
