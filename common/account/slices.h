#pragma once

#include <optional>
#include <string>
#include <vector>

#include "common/account/AuthenticationStates.h"
#include "common/account/DevSub.h"
#include "common/account/LoginResult.h"
#include "common/account/SignUpInfo.h"
#include "packages/immo/Map.h"
#include "packages/kelta/Slice.h"

struct BadgeCounts {
  int TopBarNotificationIcon = 0;
  int MorePageFriends = 0, MorePageMessages = 0;
  int MorePageEmailSettings = 0, MorePagePasswordSettings = 0, MorePageSettings = 0;
  bool operator==(const BadgeCounts&) const = default;
};

namespace slices {
extern const kelta::Slice<LoginStatus> AuthenticationStatus;
extern const kelta::Slice<UserId> LocalUserId;  // "" while nobody is known
extern const kelta::Slice<bool> IsLocalUserUnder13;
extern const kelta::Slice<::LoginResult> LoginResult;  // of the last log-in that asked for a second step
extern const kelta::Slice<::SignUpInfo> SignUpInfo;
extern const kelta::Slice<std::vector<CountryCode>> CountryCodeList;

extern const kelta::Slice<immo::Map<UserId, double>> UserTokka;  // balances
extern const kelta::Slice<immo::Map<std::string, DevSub>> DevSubs;
extern const kelta::Slice<BadgeCounts> NotificationBadgeCounts;
extern const kelta::Slice<std::optional<std::string>> SiteMessage;  // a banner under the top bar
}  // namespace slices
