/*
 * Gives each feature of the policy table a typed getter, grouped by the part of the app that asks.
 * The groups derive virtually from PolicyGetters, so an AppPolicy holds one pointer to one
 * constant table, however many groups it joins. A getter passes its feature and, where needed, a
 * default to isOn or textOf, which look the feature up on each call.
 */
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <variant>

#include "base/Enumeration.h"

// What differs between the editions of the app.
ENUMERATION(AppFeature, ChatConversationHeaderGroupDetails, ChatHeaderSearch, ChatHeaderCreateChatGroup,
            ChatHeaderHomeButton, ChatHeaderNotifications, ChatPlayTogether, ChatShareGameToChatFromChat,
            ChatTapConversationThumbnail, FriendFinder, GameDetailsMorePage, GameDetailsSubtitle, GameInfoList,
            GameInfoListDeveloper, GamePlaysAndRatings, GamesDropDownList, Notifications, RecommendedGames, SearchBar,
            MorePageType, AboutPageType, SocialLinks, SiteMessageBanner, UseWidthBasedFormFactorRule,
            ShowYouTubeAgeAlert, UseBottomBar, AvatarEditorShowBuyTokkaOnTopBar, AvatarHeaderIcon, HomeIcon);

// A switch, a rule that is asked each time, or the name of a page type or an image. A feature that the table lacks
// takes its getter's own default.
using PolicyTable = std::map<AppFeature, std::variant<bool, std::function<bool()>, std::string>>;

// Built on first use, then shared. As no feature is missing, the getters' own defaults don't come
// into play with it.
const PolicyTable& DefaultPolicy();  // complete: every feature

class PolicyGetters {
 public:
  explicit PolicyGetters(std::shared_ptr<const PolicyTable> policy) : _policy(std::move(policy)) {}
  // Compares the pointers, not the tables: copies of one policy are equal, two separate tables
  // with the same content are not.
  bool operator==(const PolicyGetters&) const = default;

 protected:
  // Only a missing feature yields byDefault: an entry that is false, or a rule that says no, stays
  // off.
  bool isOn(AppFeature feature, bool byDefault = false) const;
  // An entry of another kind, such as true, yields byDefault just as a missing one does.
  std::string textOf(AppFeature feature, const char* byDefault) const;

 private:
  std::shared_ptr<const PolicyTable> _policy;
};

class AppFeaturePolicies : public virtual PolicyGetters {
 public:
  using PolicyGetters::PolicyGetters;
  bool getFriendFinder() const { return isOn(AppFeature::FriendFinder); }
  bool getGameDetailsMorePage() const { return isOn(AppFeature::GameDetailsMorePage); }
  bool getGameDetailsSubtitle() const { return isOn(AppFeature::GameDetailsSubtitle); }
  bool getGameInfoList() const { return isOn(AppFeature::GameInfoList); }
  bool getGameInfoListDeveloper() const { return isOn(AppFeature::GameInfoListDeveloper); }
  bool getGamePlaysAndRatings() const { return isOn(AppFeature::GamePlaysAndRatings); }
  bool getGamesDropDownList() const { return isOn(AppFeature::GamesDropDownList); }
  bool getNotifications() const { return isOn(AppFeature::Notifications); }
  bool getRecommendedGames() const { return isOn(AppFeature::RecommendedGames); }
  bool getSearchBar() const { return isOn(AppFeature::SearchBar); }
  // The fallback differs from the default table, which says "More": an edition's table without
  // this entry gets "SimplifiedMore".
  std::string getMorePageType() const { return textOf(AppFeature::MorePageType, "SimplifiedMore"); }
  std::string getAboutPageType() const { return textOf(AppFeature::AboutPageType, "QxmAbout"); }
  bool getSocialLinks() const { return isOn(AppFeature::SocialLinks); }
  bool getSiteMessageBanner() const { return isOn(AppFeature::SiteMessageBanner); }
  // On unless the table turns it off, while a switch without a default here needs an entry to be
  // on.
  bool getUseBottomBar() const { return isOn(AppFeature::UseBottomBar, true); }
  bool getUseWidthBasedFormFactorRule() const { return isOn(AppFeature::UseWidthBasedFormFactorRule); }
  // A missing entry means true for everybody; the default table asks whether the local user is
  // under 13.
  bool getShowYouTubeAgeAlert() const { return isOn(AppFeature::ShowYouTubeAgeAlert, true); }
  std::string getHomeIcon() const { return textOf(AppFeature::HomeIcon, "UniApp/icons/ic-kivora-close"); }
};

class ChatPolicies : public virtual PolicyGetters {
 public:
  using PolicyGetters::PolicyGetters;
  bool getChatConversationHeaderGroupDetails() const { return isOn(AppFeature::ChatConversationHeaderGroupDetails); }
  bool getChatHeaderSearch() const { return isOn(AppFeature::ChatHeaderSearch); }
  bool getChatHeaderCreateChatGroup() const { return isOn(AppFeature::ChatHeaderCreateChatGroup); }
  bool getChatHeaderHomeButton() const { return isOn(AppFeature::ChatHeaderHomeButton); }
  bool getChatHeaderNotifications() const { return isOn(AppFeature::ChatHeaderNotifications); }
  bool getChatPlayTogether() const { return isOn(AppFeature::ChatPlayTogether); }
  bool getChatShareGameToChatFromChat() const { return isOn(AppFeature::ChatShareGameToChatFromChat); }
  bool getChatTapConversationThumbnail() const { return isOn(AppFeature::ChatTapConversationThumbnail); }
};

class AvatarPolicies : public virtual PolicyGetters {
 public:
  using PolicyGetters::PolicyGetters;
  std::string getAvatarHeaderIcon() const { return textOf(AppFeature::AvatarHeaderIcon, "UniApp/icons/ic-back"); }
  bool getAvatarEditorShowBuyTokkaOnTopBar() const { return isOn(AppFeature::AvatarEditorShowBuyTokkaOnTopBar); }
};

// All getters, as components read them from the provider above them.
class AppPolicy final : public AppFeaturePolicies, public ChatPolicies, public AvatarPolicies {
 public:
  explicit AppPolicy(PolicyTable edition) : AppPolicy(std::make_shared<const PolicyTable>(std::move(edition))) {}
  // The most derived class constructs the virtual base, so PolicyGetters must be named here; what
  // the three groups would pass on to it is ignored.
  explicit AppPolicy(std::shared_ptr<const PolicyTable> edition)
      : PolicyGetters(edition), AppFeaturePolicies(edition), ChatPolicies(edition), AvatarPolicies(edition) {}
  // The parts share one PolicyGetters, so comparing its pointer is enough. Two calls of
  // policyOfRun give unequal policies, as each makes its own table.
  bool operator==(const AppPolicy& other) const { return PolicyGetters::operator==(other); }
};

// The host's table for this edition where that counts, else the complete default.
AppPolicy policyOfRun();
