#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/account/AuthenticationStates.h"
#include "common/account/DevSub.h"
#include "common/account/LoginResult.h"
#include "common/account/SignUpInfo.h"
#include "packages/immo/Map.h"

namespace actions {

struct SetLocalUserId {
  static constexpr std::string_view type = "SetLocalUserId";
  UserId userId;
};
struct SetLocalUserUnder13 {
  static constexpr std::string_view type = "SetLocalUserUnder13";
  bool isUnder13 = false;
};
struct SetAuthenticationStatus {
  static constexpr std::string_view type = "SetAuthenticationStatus";
  LoginStatus status = LoginStatus::UNKNOWN;
};
struct SetLoginResult {
  static constexpr std::string_view type = "SetLoginResult";
  LoginResult loginResult;
};

struct SetSignUpBundles {
  static constexpr std::string_view type = "SetSignUpBundles";
  std::vector<SignUpBundle> bundles;
};
struct SetHumanoidDescriptionProperties {
  static constexpr std::string_view type = "SetHumanoidDescriptionProperties";
  std::map<std::string, Shared<AvatarDescription>> tableOfHumanoidDescriptionProperties;  // by outfit
};
struct SetSignUpSelectedBundleId {
  static constexpr std::string_view type = "SetSignUpSelectedBundleId";
  BundleId bundleId;
};
struct SetSignUpUsername {
  static constexpr std::string_view type = "SetSignUpUsername";
  std::string signupUsername;
};
struct SetSignUpBirthday {
  static constexpr std::string_view type = "SetSignUpBirthday";
  std::optional<Birthday> birthday;
};
struct SetCountryCodeList {
  static constexpr std::string_view type = "SetCountryCodeList";
  std::vector<CountryCode> countryCodeList;
};

struct SetNotificationCount {
  static constexpr std::string_view type = "SetNotificationCount";
  int notificationCount = 0;
};
struct SetFriendRequestsCount {
  static constexpr std::string_view type = "SetFriendRequestsCount";
  int count = 0;
};
struct SetUnreadMessageCount {
  static constexpr std::string_view type = "SetUnreadMessageCount";
  int count = 0;
};
struct SetEmailNotificationCount {
  static constexpr std::string_view type = "SetEmailNotificationCount";
  int count = 0;
};
struct SetPasswordNotificationCount {
  static constexpr std::string_view type = "SetPasswordNotificationCount";
  int count = 0;
};
struct SetAccountNotificationCount {
  static constexpr std::string_view type = "SetAccountNotificationCount";
  int accountNotificationCount = 0;
};

struct SetUserTokka {
  static constexpr std::string_view type = "SetUserTokka";
  UserId userId;
  double tokka = 0;
};
struct SetDevSubs {
  static constexpr std::string_view type = "SetDevSubs";
  immo::Map<std::string, DevSub> devSubs;
};
struct SetDevSub {
  static constexpr std::string_view type = "SetDevSub";
  DevSub devSub;
};
struct ProcessSiteAlertInfoPayload {
  static constexpr std::string_view type = "ProcessSiteAlertInfoPayload";
  std::optional<std::string> text;
  bool visible = false;
};

}  // namespace actions
