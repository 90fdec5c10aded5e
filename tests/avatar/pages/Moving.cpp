#include <gmock/gmock.h>

#include "avatar/pages/reports.h"
#include "avatar/pages/thunks.h"
#include "avatar/pages/warnings.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/detailsPages.h"
#include "avatar/wardrobe/thunks.h"
#include "common/catalog/actions.h"
#include "common/events/ConnectionState.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/toasts/slices.h"
#include "tests/common/Client.h"

namespace avatar {
namespace {

using testing::ElementsAre;

class Moving : public Client {
 protected:
  Moving() {
    result(thunks::GetAvatarData(session));
    rig.host().settings.set("UniAppEnableAERedesign3", "true");
    thunks::ResetNavigationHistory(store, {makeRoute({{.name = AppPage::AvatarEditor}})});
  }
  std::vector<std::string> sent() {  // "context name field=value ...", without the feature
    const std::size_t before = rig.analytics().size();
    analytics.EventStream.releaseKVREventStream();
    std::vector<std::string> lines;
    for (std::size_t i = before; i < rig.analytics().size(); ++i) {
      const auto& event = rig.analytics()[i];
      lines.push_back(event.context + " " + event.name);
      for (const auto& [name, value] : event.fields) {
        if (name != "feature") lines.back().append(" ").append(name).append("=").append(value);
      }
    }
    return lines;
  }
  std::vector<std::string> history() const {  // "Home/Catalog" for each route
    std::vector<std::string> routes;
    for (const Route& route : valueOf(slices::Navigation).history) {
      std::string& text = routes.emplace_back();
      for (const PageInfo& page : *route) text += (text.empty() ? "" : "/") + page.key();
    }
    return routes;
  }

  const Analytics analytics;
  const analytics::EventStream& stream = analytics.EventStream;
};

TEST_F(Moving, ACategoryIsReportedAndSaysWhatR6CannotDo) {
  store.dispatch(actions::SetAvatarType{RigType::R6});
  thunks::OpenCategory(store, stream, PageTable::Redesigned, {3, 7});
  EXPECT_THAT(sent(), ElementsAre("clickNavigationTab avatarEditorNavButtonClick nav=Clothing subNav=Shoulder "
                                  "Accessories"));
  EXPECT_EQ(valueOf(slices::CurrentToastMessage), nullptr);
  thunks::OpenCategory(store, stream, PageTable::Redesigned, {5});
  EXPECT_THAT(sent(), ElementsAre("clickNavigationTab avatarEditorNavButtonClick nav=Emotes subNav=",
                                  "avatarEditor openedEmotesPage btid= uid=1001"));
  EXPECT_EQ(valueOf(slices::CurrentToastMessage)->toastMessage, "Feature.Avatar.Message.R6EmotesError");
  thunks::OpenCategory(store, stream, PageTable::Redesigned, {5, 3});
  EXPECT_THAT(sent(), ElementsAre("clickNavigationTab avatarEditorNavButtonClick nav=Emotes subNav="));
}

TEST_F(Moving, WhatPeopleDoWithTheirAvatarIsReportedWithWhereTheyAre) {
  thunks::OpenCategory(store, stream, PageTable::Redesigned, {5, 3});
  (void)sent();
  const kelta::State state = store.state();
  reports::equipAsset(state, stream, AssetType::Emote, "61");
  EXPECT_THAT(sent(), ElementsAre("avatarEditor equippedEmote assetID=61 btid= slot=3 uid=1001",
                                  "EquipAsset avatarEditorPropertyChanged ci=5 prop=Emote ti=3 val=61"));
  reports::unequipAsset(state, stream, static_cast<AssetType>(99), "7");
  EXPECT_THAT(sent(), ElementsAre("UnequipAsset avatarEditorPropertyChanged ci=5 prop=UnknownAssetTypeId: 99 ti=3 "
                                  "val=7"));
  reports::setScales(state, stream, {.height = 1.0049, .depth = 0.9}, {.height = 1.05});
  EXPECT_THAT(sent(), ElementsAre("SetHeight avatarEditorPropertyChanged ci=5 prop=Height ti=3 val=1"));
  reports::setBodyColors(state, stream, {.head = 1});
  EXPECT_THAT(sent(), ElementsAre("SetBodyColors avatarEditorPropertyChanged ci=5 prop=BodyColors ti=3 val=mixed"));
  reports::clickCatalogItem(state, stream, reports::CardContext::ItemDetailsRecommendedItem, AssetId("7"), 7, 6);
  EXPECT_THAT(sent(), ElementsAre("ItemDetailsRecommendedItem itemDetailReferral filters={} itemID=7 itemType=Asset "
                                  "nav= page=2 rank=7 subNav="));
  thunks::NavigateDown(store, PageInfo{.name = AppPage::SearchPage, .detail = "uuid"});
  store.dispatch(actions::SetCatalogList{"uuid", share(CatalogList{.keyword = "hat"})});
  reports::setItemImpression(store.state(), stream, reports::CardContext::Catalog, AssetId("7"), 31, 30);
  EXPECT_THAT(sent(), ElementsAre("Catalog itemImpression filters={\"keyword\":\"hat\"} itemID=7 itemType=Asset "
                                  "nav=Featured page=2 rank=31 subNav="));
}

TEST_F(Moving, TheClassicEditorWarnsOfTheConnectionFirst) {
  rig.host().settings.set("UniAppEnableAERedesign3", "false");
  store.dispatch(actions::OpenCategory{PageTable::Classic, 3, 2});
  EXPECT_EQ(warningOf(store.state()), nullptr);
  store.dispatch(actions::SetAvatarType{RigType::R6});
  EXPECT_STREQ(warningOf(store.state()), "Feature.Avatar.Message.ScalingWarning");
  store.dispatch(actions::SetConnectionState{false});
  EXPECT_STREQ(warningOf(store.state()), "Feature.Avatar.Message.NoNetworkConnection");
}

TEST_F(Moving, DetailsThatHaveClosedAreNeverGoneBackTo) {
  const PageInfo editor{.name = AppPage::AvatarEditor}, catalog{.name = AppPage::Catalog};
  thunks::ResetNavigationHistory(store, {makeRoute({editor, catalog})});
  thunks::OpenNewItemDetailsPage(store, AssetId("1"));
  thunks::OpenNewItemDetailsPage(store, BundleId("2"));
  EXPECT_THAT(history(),
              ElementsAre("AvatarEditor", "AvatarEditor/Catalog", "AvatarEditor/Catalog/ItemDetails:Bundle2"));
  thunks::CloseAllItemDetails(store);
  EXPECT_THAT(history(), ElementsAre("AvatarEditor", "AvatarEditor/Catalog"));
  thunks::OpenNewItemDetailsPage(store, AssetId("1"));
  thunks::CatalogNavigateBack(store);
  EXPECT_THAT(history(), ElementsAre("AvatarEditor"));
  thunks::CatalogNavigateBack(store);
  EXPECT_THAT(history(), ElementsAre("AvatarEditor"));

  thunks::OpenNewItemDetailsPage(store, AssetId("1"));
  store.dispatch(actions::SetSelectedItem{AssetId("1")});
  thunks::ToggleEquipAsset(store, AssetType::Shirt, "5");
  EXPECT_EQ(valueOf(slices::TryOn), TryOn());
  EXPECT_THAT(history(), ElementsAre("AvatarEditor"));
}

}  // namespace
}  // namespace avatar
