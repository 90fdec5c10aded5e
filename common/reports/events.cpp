#include "common/reports/events.h"

#include "common/configuration/Features.h"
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

}  // namespace

void avatarEditorPropertyChanged(Stream stream, Word context, Word propertyName, Word propertyValue, int categoryIndex,
                                 int tabIndex) {
  send(stream, context, "avatarEditorPropertyChanged",
       {{"prop", propertyName}, {"val", propertyValue}, {"ci", categoryIndex}, {"ti", tabIndex}});
}

void appStageLoaded(Stream stream, Word context, Word appStage) {
  send(stream, context, "appStageLoaded", {{"stage", appStage}});
}

void avatarToCatalogButton(Stream stream) {
  send(stream, "avatarToCatalogButton", "avatarToCatalogButton", {{"feature", "UniAvatarExperience"}});
}

void moreMenuToCatalogButton(Stream stream) {
  send(stream, "moreMenuToCatalogButton", "moreMenuToCatalogButton", {{"feature", "UniAvatarExperience"}});
}

void buttonClick(Stream stream, Word context, Word buttonName, OptionalWord extraData) {
  send(stream, context, "buttonClick", {{"btn", buttonName}, {"cstm", extraData}});
}

void equippedEmote(Stream stream, const UserId& userId, Word browserTrackerId, const AssetId& assetId, int slot) {
  send(stream, "avatarEditor", "equippedEmote",
       {{"uid", userId}, {"btid", browserTrackerId}, {"slot", slot}, {"assetID", assetId}});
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

void openedEmotesPage(Stream stream, const UserId& userId, Word browserTrackerId) {
  send(stream, "avatarEditor", "openedEmotesPage", {{"uid", userId}, {"btid", browserTrackerId}});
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

}  // namespace events
