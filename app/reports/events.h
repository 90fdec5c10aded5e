#pragma once

#include <optional>
#include <string_view>

#include "common/Ids.h"
#include "common/analytics/Analytics.h"
#include "common/games/GameStates.h"
#include "common/navigation/AppPage.h"
#include "engine/Values.h"
#include "packages/kelta/State.h"

// What people do in the mobile app, as its analytics name it. Each event is batched in the stream; those about the
// local user carry who that is.
namespace app::events {

using Stream = const analytics::EventStream&;
using Text = std::string_view;
using OptionalText = std::optional<std::string_view>;
void avatarEditorPropertyChanged(Stream stream, Text context, Text propertyName, Text propertyValue, int categoryIndex,
                                 int tabIndex);
void buttonClick(Stream stream, Text context, Text buttonName, OptionalText extraData = {});
void equippedEmote(Stream stream, const UserId& userId, Text browserTrackerId, const AssetId& assetId, int slot);
void formFieldValidation(Stream stream, Text context, Text field, Text errorText);
void formInteraction(Stream stream, Text context, Text field, Text actionType);
void gameDetailReferral(Stream stream, Text context, Text page, int totalItems, const PlaceId& placeId, bool isAd);
void gameDetailsPeekViewEvents(Stream stream, Text eventName, const UniverseId& universeId, Text source, int index);
void gamePlayIntent(Stream stream, Text context, const PlaceId& placeId, const PlaceId& rootPlaceId,
                    OptionalText referralSource = {});
void gamesPageInteraction(Stream stream, Text context, Text actionType, Text actionValue, int selectedIndex);
void joinGameInPlacesList(Stream stream, const UserId& playerId, const PlaceId& placeId, const PlaceId& rootPlaceId,
                          OptionalText gameInstanceId = {});
void nsOpenContent(Stream stream, Text context, int unreadCount);
void openModalFromGameTile(Stream stream, const PlaceId& placeId);
void openedEmotesPage(Stream stream, const UserId& userId, Text browserTrackerId);
void pageHeartbeat(Stream stream, int beat, OptionalText page = {});
void peopleListInteraction(Stream stream, Text eventName, const UserId& friendId, int position);
void peopleListJoinGame(Stream stream, const UserId& friendId, int position, const PlaceId& rootPlaceId,
                        OptionalText gameInstanceId = {});
void peopleListViewGameDetail(Stream stream, const UserId& friendId, int position, const PlaceId& rootPlaceId,
                              Text fromWhere);
void quickGameLaunch(Stream stream, Text context, Text stage, OptionalText reason = {});
void screenLoaded(Stream stream, Text context);
void search(Stream stream, Text context, Text act, OptionalText keyword = {});
void touchSwipe(Stream stream, Text context, Text elementName, std::optional<Direction> direction,
                OptionalText extraData = {});
void uniPageLoad(Stream stream, Text context, AppPage page, Text detail);
void userInteractions(Stream stream, Text context);
void usersFriendsPresenceOnAppStartup(const kelta::State& state, const Analytics& analytics);

// Of a game's details; the place is the game's root.
namespace GameDetailsEvents {
void Favorite(Stream stream, Text context, const PlaceId& placeId, bool isOn);
void Follow(Stream stream, Text context, const PlaceId& placeId, bool isOn);
void ShareGameToChat(Stream stream, Text context, const PlaceId& placeId);
void GameDetailsSubpage(Stream stream, Text context, const PlaceId& placeId, Text subpage);
void Vote(Stream stream, Text context, const PlaceId& placeId, VoteStatus vote, VoteStatus curVote);
void OpenMore(Stream stream, Text context, const PlaceId& placeId);  // of some users only
}  // namespace GameDetailsEvents

}  // namespace app::events
