#include "widgets/grids/ItemTile.h"

#include <gtest/gtest.h>

#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"
#include "tests/widgets/Stage.h"

namespace {

using namespace vuxel;
using widgets::TileRestriction;

TEST(ItemTile, TellsWhatIsSpecialAboutAThing) {
  Stage stage;
  const auto tile = [](widgets::ItemTileProps props) {
    props.size = {110, widgets::heightOfItemTile(110, 0)};
    return make<widgets::ItemTile>(std::move(props));
  };
  stage.show([&] {
    return Row({Gap = 10, Padding = 10}, {{"Plain", tile({.name = "Comb"})},
                                          {"Limited", tile({.name = "Crown",
                                                            .status = widgets::TileStatus{"Sale", true},
                                                            .restriction = TileRestriction::Limited})},
                                          {"Unique", tile({.name = "Comet Rider's Goggles",
                                                           .status = widgets::TileStatus{"New"},
                                                           .restriction = TileRestriction::LimitedUnique,
                                                           .isBundle = true,
                                                           .isSelected = true})}});
  });
  stage.rig.picture("item-tiles.png");
  const auto has = [&](const char* which, const char* part) {
    return stage.rig.find(which).findBelow(part) != nullptr;
  };
  for (const char* const part : {"Status", "Restriction", "Bundle", "Selection"}) {
    EXPECT_FALSE(has("Plain", part)) << part;
    EXPECT_TRUE(has("Unique", part)) << part;
  }
  EXPECT_TRUE(has("Limited", "Restriction"));
  EXPECT_FALSE(has("Limited", "Number"));
  EXPECT_TRUE(has("Unique", "Number"));
}

TEST(ItemTile, ALongWordIsShrunkAndNotBroken) {
  Stage stage;
  stage.show([] {
    for (double width = 70; width < 130; ++width) {
      const double size = widgets::sizeOfItemName("Splashdown Keepers", width);
      EXPECT_LE(TextUtility::GetTextWidth("Splashdown", font().Header2.Font, size), width) << width;
    }
    for (const char* const name : {"おばけ図書館のひみつ", "ตลาดน้ำยามเช้า"})  // words without blanks
      EXPECT_EQ(widgets::sizeOfItemName(name, 100), widgets::sizeOfItemName("Comb", 100)) << name;
    return nothing;
  });
}

}  // namespace
