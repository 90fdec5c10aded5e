#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "app/more/MorePageSettings.h"
#include "common/localization/Localization.h"
#include "common/navigation/WebPageArguments.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

using app::GetItemsInPage;
using app::MoreItemType;

std::string shown(AppPage page, bool isPremium = false) {  // "Catalog PatronGuild | LogOut"
  std::string all;
  for (const app::MoreItems& items : GetItemsInPage(page, isPremium)) {
    if (!all.empty()) all += "| ";
    for (const app::MoreItem& item : items) all.append(toText(item.itemType)).append(" ");
  }
  return all;
}

TEST(MorePageSettings, EachEditionHasItsRows) {
  Rig rig{{.settings = {{"UniAppDevSubsEnabled", "false"}, {"UniHomeMoveMyFeedToMore", "false"}}}};
  EXPECT_EQ(
      shown(AppPage::More, true),
      "Catalog PatronGuild Profile Friends Groups Inventory Messages CreateGames Events Blog Settings About Help | "
      "LogOut ");
  EXPECT_EQ(shown(AppPage::QxmMore), "Catalog Profile Friends Settings About Help | LogOut ");
  EXPECT_EQ(shown(AppPage::QxmAbout), "About_AboutUs About_Careers ");
  EXPECT_EQ(shown(AppPage::Home), "About_Terms | LogOut ");
  rig.host().settings.set("UniAppTradesEnabled", "true");
  EXPECT_THAT(shown(AppPage::More, true), testing::HasSubstr("PatronGuild Trades Profile"));
  EXPECT_THAT(shown(AppPage::More, false), testing::Not(testing::HasSubstr("Trades")));
}

TEST(MorePageSettings, EveryRowOfEveryEditionHasItsWords) {
  const Localization english = Localization::mock();
  for (const char* const isOn : {"true", "false"}) {
    Rig rig{{.settings = {{"UniAppDevSubsEnabled", "true"},
                          {"UniAppTradesEnabled", "true"},
                          {"UniHomeMoveMyFeedToMore", "true"},
                          {"UniAppCatalogToShopText", isOn}}}};
    for (const AppPage page : {AppPage::More, AppPage::QxmMore, AppPage::SimplifiedMore, AppPage::About,
                               AppPage::QxmAbout, AppPage::Settings}) {
      for (const app::MoreItems& items : GetItemsInPage(page, true)) {
        for (const app::MoreItem& item : items) EXPECT_NO_THROW((void)english.Format(item.textKey)) << toText(page);
      }
    }
  }
}

TEST(MorePageSettings, RowsLeadToTheirPages) {
  Rig rig;
  const auto page = [](MoreItemType type, FormFactor shape = FormFactor::COMPACT) {
    const PageInfo led = pageOfItem(type, "7", shape);
    const auto arguments = as<WebPageArguments>(led.extraProps);
    return led.key() + (arguments && !arguments->searchType.empty() ? " searches " + arguments->searchType : "");
  };
  EXPECT_EQ(page(MoreItemType::About), "About");
  EXPECT_THAT(page(MoreItemType::Friends), testing::EndsWith("/users/7/friends searches Players"));
  EXPECT_THAT(page(MoreItemType::Groups), testing::EndsWith("/my/groups"));
  EXPECT_THAT(page(MoreItemType::Groups, FormFactor::WIDE), testing::EndsWith("/my/groups searches Groups"));
  EXPECT_THAT(page(MoreItemType::Settings_Billing),
              testing::AllOf(testing::StartsWith("SettingsSubPage:"), testing::EndsWith("/my/account#!/billing")));
}

class MorePageTest : public testing::Test {
 protected:
  MorePageTest() {
    rig.host().players.local.set(engine::LocalPlayer{.id = site.world.userId, .name = "MiraStone"});
    program = app::start(rig.engine());
    rig.advance(0.5);
    rig.tap(rig.find("Tabs/More"));
    rig.advance(0.5);
  }
  void open(const std::string& path) {
    rig.tap(rig.find(path));
    rig.advance(0.6);
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(MorePageTest, ComingBackFromASubPageAsksForTheBadgesAgain) {
  const auto asked = [&] {
    return std::ranges::count_if(rig.requests(),
                                 [](const auto& request) { return request.url.find("unread") != std::string::npos; });
  };
  const auto before = asked();
  open("Friends/Row");
  rig.back();
  rig.advance(0.6);
  EXPECT_GT(asked(), before);
}

TEST_F(MorePageTest, EachNumberStandsInItsRow) {
  rig.answer("GET", "https://api.*/incoming-items/counts", 200,
             R"({"unreadMessageCount":31,"friendRequestsCount":42})");
  rig.answer("GET", "https://friends.*/friend-requests/count", 200, R"({"count":42})");
  open("Friends/Row");
  rig.back();
  rig.advance(1);
  std::map<std::string, std::string> badges;  // by row
  for (const Rig::Shown& shown : rig.dump()) {
    const std::size_t badge = shown.path.find("/Row/Badge/");
    if (badge == std::string::npos || shown.text.empty()) continue;
    const std::string row = shown.path.substr(0, badge);
    badges[row.substr(row.rfind('/') + 1)] = shown.text;
  }
  EXPECT_EQ(badges["Messages"], "31");
  EXPECT_EQ(badges["Friends"], "42");
  EXPECT_EQ(badges.count("Groups"), 0u);
}

TEST_F(MorePageTest, LoggingOutAsksFirst) {
  rig.drag(rig.find("Rows"), {0, -2000});
  rig.advance(0.5);
  open("Row/LogOut");
  ASSERT_TRUE(rig.findText("Are you sure you want to log out?"));
  open("Cancel");
  EXPECT_EQ(rig.host().players.local.get()->id, site.world.userId);
  open("Row/LogOut");
  site.delay = 3;
  for (int press = 0; press < 3; ++press) open("Confirm");
  EXPECT_FALSE(rig.findText("Cancel"));  // it is under way
  rig.back();
  rig.advance(5);
  EXPECT_EQ(std::ranges::count_if(rig.requests(), [](const auto& sent) { return sent.url.ends_with("/v1/logout"); }),
            1);
  EXPECT_EQ(rig.host().players.local.get()->id, "0");
  EXPECT_TRUE(rig.findText("Log In"));
}

}  // namespace
