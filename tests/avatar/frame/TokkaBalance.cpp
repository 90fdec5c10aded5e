#include "avatar/frame/TokkaBalance.h"

#include <gtest/gtest.h>

#include "common/account/actions.h"
#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/program/Surroundings.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace avatar {
namespace {

TEST(TokkaBalance, AsksAgainWheneverTheCatalogComesUp) {
  site::Site site;
  Rig rig({.site = site.responder()});
  Surroundings around;
  const auto asked = [&] {
    return std::ranges::count_if(rig.requests(),
                                 [](const auto& request) { return request.url.ends_with("/currency"); });
  };
  const auto open = [&](AppPage page) {
    thunks::NavigateDown(around.store, PageInfo{.name = page}, true);
    rig.advance(1);
  };
  site.world.user().tokka = 12345;
  around.show(vuxel::make<TokkaBalance>({}));
  rig.advance(1);
  EXPECT_TRUE(rig.findText("-"));  // nobody is signed in
  EXPECT_EQ(asked(), 0);

  rig.answer("GET", "*/currency", {httpReply(400, "")}, 2);
  around.session.begin(site.world.userId);
  around.store.dispatch(actions::SetLocalUserId{site.world.userId});
  rig.advance(1);
  open(AppPage::AvatarEditor);
  EXPECT_EQ(asked(), 2) << "It is still unknown";
  open(AppPage::Catalog);
  EXPECT_TRUE(rig.findText("12.3K"));

  site.world.user().tokka = 0;
  open(AppPage::ItemDetails);
  EXPECT_EQ(asked(), 3);
  thunks::NavigateBack(around.store, true);
  rig.advance(1);
  EXPECT_TRUE(rig.findText("0"));
  EXPECT_EQ(asked(), 4);

  open(AppPage::ItemDetails);
  thunks::SetNavigationLocked(around.store, false);
  rig.tap(*rig.findText("0"));
  rig.step();
  EXPECT_EQ(getCurrentPage(around.store.state()).name, AppPage::PurchaseTokka);
  site.world.user().tokka = 400;
  thunks::NavigateBack(around.store, true);
  rig.advance(1);
  EXPECT_TRUE(rig.findText("400")) << "What was bought is there";
}

}  // namespace
}  // namespace avatar
