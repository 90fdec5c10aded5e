#include <gmock/gmock.h>

#include <set>

#include "avatar/pages/slices.h"
#include "avatar/wardrobe/actions.h"
#include "avatar/wardrobe/detailsPages.h"
#include "avatar/wardrobe/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/events/ConnectionState.h"
#include "common/http/PerformFetch.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/session/WhileSignedIn.h"
#include "common/users/actions.h"
#include "common/users/slices.h"
#include "tests/common/Client.h"

namespace app {
namespace {

class AvatarKeeping : public Client {
 protected:
  AvatarKeeping() { signIn(me); }
  void signIn(const UserId& user) {
    endRequestSession(session);
    store.reset({});
    site.world.userId = user;
    session.begin(user);
    store.dispatch(actions::SetLocalUserId{user});
    WhileSignedIn::startAll(Program::App, session);
  }
  void open(AppPage page) {
    thunks::ResetNavigationHistory(store, {makeRoute({{.name = page}})});
    rig.advance(1);
  }
  const std::vector<std::string>& itemsOf(const UserId& user) { return site.world.people.at(user).avatar.items; }
  void wear(const AssetId& hat) { avatar::thunks::ToggleEquipAsset(store, AssetType::Hat, hat); }
};

TEST_F(AvatarKeeping, WhatIsChangedOnAnotherDeviceShowsAtTheNextVisit) {
  open(AppPage::Home);
  site.world.people.at(me).avatar.type = "R6";
  open(AppPage::Games);
  EXPECT_EQ(*valueOf(avatar::slices::Avatar)->type, RigType::R15);
  open(AppPage::AvatarEditor);
  EXPECT_EQ(*valueOf(avatar::slices::Avatar)->type, RigType::R6);
}

TEST_F(AvatarKeeping, WhatIsPutOnInTheFirstMomentGoesOnTopOfWhatAnotherDeviceHasChanged) {
  std::vector<std::string>& items = site.world.people.at(me).avatar.items;
  std::map<int, std::string>& emotes = site.world.people.at(me).emotes;
  for (const bool staysOpen : {false, true}) {
    site.delay = 0;
    items = {"10002"};
    emotes = {};
    open(AppPage::Home);
    open(AppPage::AvatarEditor);
    if (!staysOpen) open(AppPage::Games);
    store.dispatch(actions::SetConnectionState{false});
    items = {"10004"};
    emotes = {{4, "10332"}};
    site.delay = 3;  // until after the patience of the visits before
    store.dispatch(actions::SetConnectionState{staysOpen});
    open(AppPage::AvatarEditor);
    site.delay = 0;
    wear("10002");
    wear("10003");
    avatar::thunks::ToggleEquipAsset(store, AssetType::Emote, "10337", 7);
    rig.advance(10);
    EXPECT_THAT(items, testing::UnorderedElementsAre("10003", "10004"));
    EXPECT_EQ(emotes, (std::map<int, std::string>{{4, "10332"}, {7, "10337"}}));
  }
}

TEST_F(AvatarKeeping, OnesFacesOnTheOtherPagesFollowWhatOneWears) {
  store.dispatch(actions::AddUser{share(User{.id = me})});
  std::set<std::string> seen = {""};
  for (int i = 0; i < 2; ++i) {
    open(AppPage::AvatarEditor);
    wear("10002");
    open(AppPage::Home);
    for (const char* const size : {"Size150x150", "Size48x48"}) {
      const std::string face = valueOf(slices::Users).get(me)->thumbnail(AvatarThumbnailTypes::HeadShot, size);
      EXPECT_TRUE(seen.insert(face).second) << size;
    }
  }
}

TEST_F(AvatarKeeping, WhatCouldNotBeLoadedIsAskedForAgain) {
  rig.answer("GET", "*/v1/avatar", {httpReply(500, "{}")}, 1);
  signIn(me);
  open(AppPage::AvatarEditor);
  EXPECT_FALSE(valueOf(avatar::slices::Avatar));
  rig.advance(3);
  EXPECT_TRUE(valueOf(avatar::slices::Avatar));
}

TEST_F(AvatarKeeping, EachUserHasTheirOwn) {
  open(AppPage::AvatarEditor);
  wear("10002");
  rig.advance(1);
  wear("10004");
  open(AppPage::Home);
  EXPECT_THAT(itemsOf(me), testing::Contains("10004")) << "who leaves does not wait";

  const std::vector<std::string> before = itemsOf("1002");
  wear("10002");
  signIn("1002");
  open(AppPage::Home);
  rig.advance(20);
  EXPECT_EQ(itemsOf("1002"), before);
  EXPECT_EQ(valueOf(avatar::slices::Avatar)->userId, "1002");
}

TEST_F(AvatarKeeping, WhoeverLeavesTheDetailsOfAThingLeavesWhatTheyTriedOn) {
  const PageInfo editor{.name = AppPage::AvatarEditor}, games{.name = AppPage::Games};
  const std::function<void()> WAYS[] = {[&] { thunks::NavigateDown(store, editor, true); },
                                        [&] { thunks::NavigateToRoute(store, makeRoute({games}), true); }};
  for (const auto& leave : WAYS) {
    open(AppPage::Catalog);
    avatar::thunks::OpenNewItemDetailsPage(store, AssetId("10002"));
    rig.advance(1);
    store.dispatch(avatar::actions::SetSelectedItem{AssetId("10002")});
    leave();
    rig.advance(1);
    for (const Route& route : valueOf(slices::Navigation).history) {
      EXPECT_EQ(std::ranges::find(*route, AppPage::ItemDetails, &PageInfo::name), route->end())
          << "a page that stays would keep it on the figure";
    }
  }
}

TEST_F(AvatarKeeping, WhoeverBuysTokkaForAThingComesBackToIt) {
  open(AppPage::Catalog);
  avatar::thunks::OpenNewItemDetailsPage(store, AssetId("10002"));
  store.dispatch(avatar::actions::SetSelectedItem{AssetId("10002")});
  rig.advance(1);
  thunks::NavigateDown(store, {.name = AppPage::PurchaseTokka}, true);
  rig.advance(1);
  thunks::NavigateBack(store, true);
  rig.advance(1);
  EXPECT_EQ(getCurrentPage(store.state()).name, AppPage::ItemDetails);
}

TEST_F(AvatarKeeping, AFullViewEndsWithItsPageButNotInTheClassicEditor) {
  using avatar::PageTable;
  for (const auto& [table, page] : {std::pair{PageTable::Redesigned, AppPage::AvatarEditor},
                                    {PageTable::Catalog, AppPage::Catalog},
                                    {PageTable::Classic, AppPage::AvatarEditor}}) {
    open(page);
    store.dispatch(avatar::actions::ToggleFullView{table});
    store.dispatch(avatar::actions::ToggleListOnly{table});
    rig.advance(1);
    EXPECT_TRUE(valueOf(avatar::slices::AvatarPages).get(table).isFullView);
    open(AppPage::ItemDetails);
    const avatar::OpenPage now = valueOf(avatar::slices::AvatarPages).get(table);
    EXPECT_EQ(now.isFullView, table == PageTable::Classic);
    EXPECT_EQ(now.isListOnly, table == PageTable::Classic);
  }
}

TEST_F(AvatarKeeping, TheRedesignedEditorReportsScalesWhenTheyAreSaved) {
  for (const bool isRedesigned : {false, true}) {
    rig.host().settings.set("UniAppEnableAERedesign3", isRedesigned ? "true" : "false");
    open(AppPage::AvatarEditor);
    store.dispatch(avatar::actions::SetAvatarScales{{.height = isRedesigned ? 0.95 : 0.9}});
    rig.advance(10);
    const std::size_t sent = rig.analytics().size();
    Analytics().EventStream.releaseKVREventStream();
    EXPECT_EQ(rig.analytics().size() - sent, isRedesigned ? 1u : 0u);
    open(AppPage::Home);
  }
}

}  // namespace
}  // namespace app
