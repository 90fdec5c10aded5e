#include "common/reports/events.h"

#include "base/Json.h"
#include "base/Text.h"
#include "common/configuration/Features.h"
#include "common/events/StorageKeys.h"
#include "common/users/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace events {

namespace {

// A field's value as it is sent; an absent one is left out with its field.
struct Value {
  template <std::convertible_to<std::string_view> T>
  Value(const T& value) : text(std::string_view(value)) {}
  Value(OptionalWord value) : text(value) {}
  Value(int value) : text(std::to_string(value)) {}

  std::optional<std::string> text;
};

void send(Stream stream, Word context, Word name, std::initializer_list<std::pair<const char*, Value>> fields = {}) {
  analytics::Fields sent;
  for (const auto& [field, value] : fields) {
    if (value.text) sent[field] = *value.text;
  }
  stream.setKVREventStream(std::string(context), std::string(name), std::move(sent));
}

Value uid() {
  const auto& player = engine::current().host().players.local.get();
  return player ? OptionalWord(player->id) : std::nullopt;
}

Value locale() { return engine::current().host().locale.current.get(); }

// As the host's web view knows the device.
std::string browserTracker() {
  return engine::current().host().memory.get(std::string(toText(MemStorageKeys::BrowserTrackerId))).value_or("");
}

OptionalWord textOf(std::optional<Direction> direction) {
  if (!direction) return {};
  switch (*direction) {
    case Direction::Up: return "up";
    case Direction::Right: return "right";
    case Direction::Down: return "down";
    case Direction::Left: return "left";
  }
  return {};
}

void sendListed(Stream stream, Word context, Word name, const CatalogEvents::Listed& place, Word itemId, Word itemType,
                OptionalWord kind) {
  Json filters = Json::record();
  if (place.keyword) filters.set("keyword", *place.keyword);
  send(stream, context, name,
       {{"feature", AVATAR_FEATURE},
        {"page", place.page},
        {"nav", place.category},
        {"subNav", place.tab},
        {"filters", filters.dump()},
        {"rank", place.rank},
        {"itemID", itemId},
        {"itemType", itemType},
        {"itemSubType", kind}});
}

}  // namespace

void appStageLoaded(Stream stream, Word context, Word appStage) {
  send(stream, context, "appStageLoaded", {{"stage", appStage}});
}

void avatarToCatalogButton(Stream stream) {
  send(stream, "avatarToCatalogButton", "avatarToCatalogButton", {{"feature", AVATAR_FEATURE}});
}

void buttonClick(Stream stream, Word context, Word buttonName, OptionalWord extraData) {
  send(stream, context, "buttonClick", {{"btn", buttonName}, {"cstm", extraData}});
}

void formFieldValidation(Stream stream, Word context, Word field, Word errorText) {
  send(stream, context, "formFieldValidation", {{"field", field}, {"error", errorText}});
}

void formInteraction(Stream stream, Word context, Word field, Word actionType) {
  send(stream, context, "formInteraction", {{"field", field}, {"aType", actionType}});
}

void gameDetailReferral(Stream stream, Word context, Word page, int totalItems, const PlaceId& placeId, bool isAd) {
  send(stream, context, "gameDetailReferral",
       {{"pg", page}, {"tis", totalItems}, {"pid", placeId}, {"uid", uid()}, {"ad", isAd ? "yes" : "no"}});
}

void gameDetailsPeekViewEvents(Stream stream, Word eventName, const UniverseId& universeId, Word source, int index) {
  if (!uid().text) return;
  send(stream, "GameDetailsPeekView", eventName,
       {{"uid", uid()}, {"locale", locale()}, {"universeId", universeId}, {"source", source}, {"index", index}});
}

void gamePlayIntent(Stream stream, Word context, const PlaceId& placeId, const PlaceId& rootPlaceId,
                    OptionalWord referralSource) {
  if (!flags::isGameplayIntentReferralSourceEnabled()) referralSource.reset();
  send(stream, context, "gamePlayIntent",
       {{"placeId", placeId}, {"rootPlaceId", rootPlaceId}, {"referralSource", referralSource}});
}

void gamesPageInteraction(Stream stream, Word context, Word actionType, Word actionValue, int selectedIndex) {
  send(stream, context, "gamesPageInteraction",
       {{"aType", actionType}, {"aValue", actionValue}, {"pos", selectedIndex}, {"uid", uid()}});
}

void joinGameInPlacesList(Stream stream, const UserId& playerId, const PlaceId& placeId, const PlaceId& rootPlaceId,
                          OptionalWord gameInstanceId) {
  send(stream, "PlacesList", "joinGameInPlacesList",
       {{"uid", uid()},
        {"playerId", playerId},
        {"placeId", placeId},
        {"rootPlaceId", rootPlaceId},
        {"gameInstanceId", gameInstanceId}});
}

void nsOpenContent(Stream stream, Word context, int unreadCount) {
  send(stream, context, "nsOpenContent", {{"property", unreadCount}});
}

void openModalFromGameTile(Stream stream, const PlaceId& placeId) {
  send(stream, "PlacesList", "openModalFromGameTile", {{"placeId", placeId}});
}

void pageHeartbeat(Stream stream, int beat, OptionalWord page) {
  send(stream, "heartbeat" + std::to_string(beat), "pageHeartbeat", {{"url", page}});
}

void peopleListInteraction(Stream stream, Word eventName, const UserId& friendId, int position) {
  send(stream, "contactFriendFinder", eventName, {{"uid", uid()}, {"friendId", friendId}, {"position", position}});
}

void peopleListJoinGame(Stream stream, const UserId& friendId, int position, const PlaceId& rootPlaceId,
                        OptionalWord gameInstanceId) {
  send(stream, "contactFriendFinder", "joinGameInPeopleList",
       {{"uid", uid()},
        {"friendId", friendId},
        {"position", position},
        {"rootPlaceId", rootPlaceId},
        {"gameInstanceId", gameInstanceId}});
}

void peopleListViewGameDetail(Stream stream, const UserId& friendId, int position, const PlaceId& rootPlaceId,
                              Word fromWhere) {
  send(stream, "contactFriendFinder", "goToGameDetailInPeopleList",
       {{"uid", uid()},
        {"friendId", friendId},
        {"position", position},
        {"rootPlaceId", rootPlaceId},
        {"fromWhere", fromWhere}});
}

void quickGameLaunch(Stream stream, Word context, Word stage, OptionalWord reason) {
  send(stream, context, "quickGameLaunch", {{"uid", uid()}, {"stg", stage}, {"reason", reason}});
}

void screenLoaded(Stream stream, Word context) { send(stream, context, "screenLoaded"); }

void search(Stream stream, Word context, Word act, OptionalWord keyword) {
  send(stream, context, "search", {{"act", act}, {"kwd", keyword}});
}

void touchSwipe(Stream stream, Word context, Word elementName, std::optional<Direction> direction,
                OptionalWord extraData) {
  send(stream, context, "touchSwipe", {{"elt", elementName}, {"dir", textOf(direction)}, {"cstm", extraData}});
}

void uniPageLoad(Stream stream, Word context, AppPage page, Word detail) {
  send(stream, context, "uniPageLoad",
       {{"uid", uid()},
        {"page", toText(page)},
        {"detail", detail.empty() ? OptionalWord() : detail},
        {"locale", locale()}});
}

void userInteractions(Stream stream, Word context) { send(stream, context, "userInteractions"); }

void usersFriendsPresenceOnAppStartup(const kelta::State& state, const Analytics& analytics) {
  int online = 0, inGame = 0;
  for (const auto& [id, user] : state[slices::Users]) {
    if (user->isFriend != true) continue;
    online += user->presence == PresenceType::ONLINE ? 1 : 0;
    inGame += user->presence == PresenceType::IN_GAME ? 1 : 0;
  }
  send(analytics.EventStream, "onlineFriends", "usersFriendsPresenceOnAppStartup",
       {{"onlineFriendCount", online + inGame},
        {"inGameFriendCount", inGame},
        {"totalFriendCount", state[slices::FriendCount]}});
}

namespace GameDetailsEvents {

void Favorite(Stream stream, Word context, const PlaceId& placeId, bool isOn) {
  send(stream, context, "favorite", {{"uid", uid()}, {"placeId", placeId}, {"state", isOn ? "on" : "off"}});
}

void Follow(Stream stream, Word context, const PlaceId& placeId, bool isOn) {
  send(stream, context, "follow", {{"uid", uid()}, {"placeId", placeId}, {"state", isOn ? "on" : "off"}});
}

void ShareGameToChat(Stream stream, Word context, const PlaceId& placeId) {
  const bool isConsolidated = flags::isShareGameEventConsolidationEnabled();
  send(stream, context, isConsolidated ? "navigateToInviteFriends" : "ShareGameToChat",
       {{"uid", uid()}, {"placeId", placeId}});
}

void GameDetailsSubpage(Stream stream, Word context, const PlaceId& placeId, Word subpage) {
  send(stream, context, "gameDetailsSubpage", {{"uid", uid()}, {"placeId", placeId}, {"subpage", subpage}});
}

void Vote(Stream stream, Word context, const PlaceId& placeId, VoteStatus vote, VoteStatus curVote) {
  send(stream, context, "vote",
       {{"uid", uid()}, {"placeId", placeId}, {"vote", toText(vote)}, {"prevVote", toText(curVote)}});
}

void OpenMore(Stream stream, Word context, const PlaceId& placeId) {
  if (flags::GetGameDetailMoreAnalytics()) send(stream, context, "openMore", {{"uid", uid()}, {"placeId", placeId}});
}

}  // namespace GameDetailsEvents

namespace AvatarEvents {

void PropertyChanged(Stream stream, Word context, Word property, Word value, int category, int tab,
                     OptionalWord feature) {
  send(stream, context, "avatarEditorPropertyChanged",
       {{"feature", feature}, {"prop", property}, {"val", value}, {"ci", category}, {"ti", tab}});
}

void EquippedEmote(Stream stream, const UserId& userId, const AssetId& assetId, int slot, OptionalWord feature) {
  send(stream, "avatarEditor", "equippedEmote",
       {{"feature", feature}, {"uid", userId}, {"btid", browserTracker()}, {"slot", slot}, {"assetID", assetId}});
}

void OpenedEmotesPage(Stream stream, const UserId& userId, OptionalWord feature) {
  send(stream, "avatarEditor", "openedEmotesPage", {{"feature", feature}, {"uid", userId}, {"btid", browserTracker()}});
}

void NavigationTab(Stream stream, Word category, Word tab) {
  send(stream, "clickNavigationTab", "avatarEditorNavButtonClick",
       {{"feature", AVATAR_FEATURE}, {"nav", category}, {"subNav", tab}});
}

void ShopForMore(Stream stream, Word category, Word tab) {
  send(stream, "ClickShopForMore", "clickShopForMore",
       {{"feature", AVATAR_FEATURE}, {"nav", category}, {"subNav", tab}});
}

void BackFromCatalog(Stream stream) {
  send(stream, "ClickCatalogToAvatarBackButton", "catalogToAvatarBackButton", {{"feature", AVATAR_FEATURE}});
}

void FullView(Stream stream, Word context, bool isOpen) {
  send(stream, context, isOpen ? "open3DFullView" : "close3DFullView");
}

void ListOnly(Stream stream, Word context, bool isOpen) {
  send(stream, context, isOpen ? "openUIFullView" : "closeUIFullView");
}

}  // namespace AvatarEvents

namespace CatalogEvents {

void Referral(Stream stream, Word context, const Listed& place, Word itemId, Word itemType, OptionalWord kind) {
  sendListed(stream, context, "itemDetailReferral", place, itemId, itemType, kind);
}
void Impression(Stream stream, Word context, const Listed& place, Word itemId, Word itemType, OptionalWord kind) {
  sendListed(stream, context, "itemImpression", place, itemId, itemType, kind);
}

void Purchase(Stream stream, bool isBundle, Word itemId, Word kind, std::optional<double> price) {
  const Word name = isBundle ? "purchaseBundle" : "purchaseAsset";
  const std::string priceText = price ? numberText(*price) : "";
  send(stream, name, name,
       {{"feature", AVATAR_FEATURE},
        {"itemID", itemId},
        {"itemSubType", kind},
        {"priceInTokka", price ? OptionalWord(priceText) : std::nullopt}});
}

void NavigationTab(Stream stream, Word category, Word tab) {
  send(stream, "clickNavigationTab", "catalogNavButtonClick",
       {{"feature", AVATAR_FEATURE}, {"nav", category}, {"subNav", tab}});
}

void Customize(Stream stream) {
  send(stream, "clickCustomizeAvatarFromItemDetailPage", "catalogNavButtonClick", {{"feature", AVATAR_FEATURE}});
}

void Details(Stream stream, Word itemId, Word itemType, bool isExpanded) {
  send(stream, isExpanded ? "expandItemDetailPage" : "closeItemDetailPage",
       isExpanded ? "swipeUpItemDetailPage" : "swipeDownItemDetailPage",
       {{"feature", AVATAR_FEATURE}, {"itemID", itemId}, {"itemType", itemType}});
}

void MoreMenuButton(Stream stream) {
  send(stream, "moreMenuToCatalogButton", "moreMenuToCatalogButton", {{"feature", AVATAR_FEATURE}});
}

}  // namespace CatalogEvents

}  // namespace events
