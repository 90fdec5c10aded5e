#include "avatar/trading/LeavePrompts.h"

#include <gtest/gtest.h>

#include "avatar/pages/slices.h"
#include "common/catalog/thunks.h"
#include "common/navigation/slices.h"
#include "common/overlay/actions.h"
#include "common/overlay/slices.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"

namespace avatar {
namespace {

TEST(LeavePrompts, TheEditorOpensWhereTheThingCanBePutOn) {
  struct Case {
    ItemId item;
    std::optional<AssetType> asset;
    std::optional<BundleType> bundle;
    PagePlace place;
  };
  const ItemId bundle(ItemType::Bundle, "1");
  const Case CASES[] = {
      {AssetId("1"), AssetType::Hat, {}, {3, 1}},         {AssetId("1"), AssetType::WalkAnim, {}, {4, 2}},
      {AssetId("1"), AssetType::Emote, {}, {5, 1}},       {bundle, {}, BundleType::BodyParts, {1, 1}},
      {bundle, {}, BundleType::AvatarAnimations, {4, 1}}, {AssetId("1"), {}, {}, {2, 1}}};
  for (const char* const isRedesigned : {"true", "false"}) {
    for (const auto& [item, asset, type, place] : CASES) {
      Rig rig({.settings = {{"UniAppEnableAERedesign3", isRedesigned},
                            {"UniCatalogRedirectOwnedBundleToCorrectCategory2", "true"},
                            {"AvatarEditorEmotesSupport", "true"}}});
      Surroundings around;
      around.store.dispatch(actions::OpenCategory{PageTable::Redesigned, 2, 3});
      thunks::ChangeItem(around.store, item, [&](CatalogItem& known) {
        known.assetType = asset;
        known.bundleType = type;
      });
      const auto arguments = share(LeaveCatalogArguments(item));
      around.store.dispatch(actions::SetCentralOverlay{OverlayType::LeaveCatalogToAvatarPrompt, arguments});
      around.show(vuxel::make<LeaveCatalogPrompt>({.asked = arguments}));
      rig.step();
      rig.tap(rig.find("Buttons/Confirm"));
      rig.step();
      const kelta::State state = around.store.state();
      EXPECT_EQ(openPlace(state, PageTable::Redesigned), std::string(isRedesigned) == "true" ? place : PagePlace(2, 3));
      EXPECT_EQ(getCurrentPage(state).name, AppPage::AvatarEditor);
      EXPECT_FALSE(state[slices::CentralOverlay].type);
    }
  }
}

}  // namespace
}  // namespace avatar
