#include "avatar/editor/RecommendedItems.h"

#include <gtest/gtest.h>

#include "common/navigation/slices.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace avatar {
namespace {

TEST(RecommendedItems, LeadToTheKindInTheCatalog) {
  for (const char* const isNewer : {"false", "true"}) {
    site::Site site;
    Rig rig{{.settings = {{"UniAppEnableAERedesign3", "true"}, {"AvatarEditorUpdateRecommendations", isNewer}},
             .site = site.responder()}};
    Surroundings around;
    around.session.begin(site.world.userId);
    around.show(
        vuxel::make<RecommendedItems>({.place = *placeOf(PageTable::Redesigned, AssetType::Hat), .width = 375}));
    rig.advance(2);
    rig.tap(*rig.findText("Shop for More"));
    rig.advance(1);
    EXPECT_EQ(getCurrentPage(around.store.state()).name, AppPage::Catalog) << isNewer;
  }
}

}  // namespace
}  // namespace avatar
