#pragma once

#include <string>
#include <vector>

#include "base/Enumeration.h"
#include "common/Ids.h"
#include "common/navigation/Page.h"
#include "common/screen/ScreenShape.h"

namespace app {

ENUMERATION(MoreItemType, Catalog, PatronGuild, DevSubs, Trades, Profile, Friends, Groups, Inventory, Messages, MyFeed,
            CreateGames, Events, Blog, Settings, About, Help, LogOut, About_AboutUs, About_Careers, About_Parents,
            About_Terms, About_Privacy, Settings_AccountInfo, Settings_Security, Settings_Privacy, Settings_Billing,
            Settings_Notifications);

struct MoreItem {  // a row of the More tab's lists
  MoreItemType itemType = MoreItemType::About;
  std::string textKey = {}, icon = {};  // "": without an icon
  int badgeCount = 0;
  bool operator==(const MoreItem&) const = default;
};
using MoreItems = std::vector<MoreItem>;

// The rows of `More` or one of its shorter editions, `About`, `QxmAbout` or `Settings`, by section.
std::vector<MoreItems> GetItemsInPage(AppPage page, bool isPremium = false);

PageInfo pageOfItem(MoreItemType itemType, const UserId& localUserId, FormFactor formFactor);

}  // namespace app
