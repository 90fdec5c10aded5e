#include "common/account/slices.h"

#include "common/account/actions.h"
#include "packages/kelta/handlers.h"

using kelta::put, kelta::putEntry;

const kelta::Slice<LoginStatus> slices::AuthenticationStatus{"AuthenticationStatus", LoginStatus::UNKNOWN,
                                                             put(&actions::SetAuthenticationStatus::status)};
const kelta::Slice<UserId> slices::LocalUserId{"LocalUserId", {}, put(&actions::SetLocalUserId::userId)};
const kelta::Slice<bool> slices::IsLocalUserUnder13{"IsLocalUserUnder13", false,
                                                    put(&actions::SetLocalUserUnder13::isUnder13)};
const kelta::Slice<LoginResult> slices::LoginResult{"LoginResult", {}, put(&actions::SetLoginResult::loginResult)};
const kelta::Slice<SignUpInfo> slices::SignUpInfo{
    "SignUpInfo",
    {},
    put(&::SignUpInfo::SignUpBundles, &actions::SetSignUpBundles::bundles),
    [](::SignUpInfo info, const actions::SetHumanoidDescriptionProperties& action) {
      for (const auto& [outfit, look] : action.tableOfHumanoidDescriptionProperties)
        info.HumanoidDescriptionProperties.insert_or_assign(outfit, look);
      return info;
    },
    put(&::SignUpInfo::SignUpSelectedBundleId, &actions::SetSignUpSelectedBundleId::bundleId),
    put(&::SignUpInfo::SignUpUsername, &actions::SetSignUpUsername::signupUsername),
    put(&::SignUpInfo::SignUpBirthday, &actions::SetSignUpBirthday::birthday)};
const kelta::Slice<std::vector<CountryCode>> slices::CountryCodeList{
    "CountryCodeList", {}, put(&actions::SetCountryCodeList::countryCodeList)};

const kelta::Slice<immo::Map<UserId, double>> slices::UserTokka{
    "UserTokka", {}, putEntry(&actions::SetUserTokka::userId, &actions::SetUserTokka::tokka)};
const kelta::Slice<immo::Map<std::string, DevSub>> slices::DevSubs{
    "DevSubs",
    {},
    put(&actions::SetDevSubs::devSubs),
    [](const immo::Map<std::string, DevSub>& all, const actions::SetDevSub& action) {
      return all.set(action.devSub.id, action.devSub);
    }};
const kelta::Slice<BadgeCounts> slices::NotificationBadgeCounts{
    "NotificationBadgeCounts",
    {},
    put(&BadgeCounts::TopBarNotificationIcon, &actions::SetNotificationCount::notificationCount),
    put(&BadgeCounts::MorePageFriends, &actions::SetFriendRequestsCount::count),
    put(&BadgeCounts::MorePageMessages, &actions::SetUnreadMessageCount::count),
    put(&BadgeCounts::MorePageEmailSettings, &actions::SetEmailNotificationCount::count),
    put(&BadgeCounts::MorePagePasswordSettings, &actions::SetPasswordNotificationCount::count),
    put(&BadgeCounts::MorePageSettings, &actions::SetAccountNotificationCount::accountNotificationCount)};
const kelta::Slice<std::optional<std::string>> slices::SiteMessage{
    "SiteMessage", {}, [](const std::optional<std::string>&, const actions::ProcessSiteAlertInfoPayload& action) {
      return action.visible ? action.text : std::nullopt;
    }};
