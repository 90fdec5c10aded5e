#pragma once

#include <optional>
#include <string_view>

#include "common/Ids.h"
#include "common/analytics/Analytics.h"
#include "common/games/GameStates.h"
#include "common/navigation/AppPage.h"
#include "engine/Values.h"
#include "packages/kelta/State.h"

// What people do, as the analytics name it. Each event is batched in the stream; those about the
// local user carry who that is.
namespace events {

using Stream = const analytics::EventStream&;
using Word = std::string_view;
using OptionalWord = std::optional<std::string_view>;

void avatarEditorPropertyChanged(Stream stream, Word context, Word propertyName, Word propertyValue, int categoryIndex,
                                 int tabIndex);
void appStageLoaded(Stream stream, Word context, Word appStage);
void avatarToCatalogButton(Stream stream);
void buttonClick(Stream stream, Word context, Word buttonName, OptionalWord extraData = {});
void equippedEmote(Stream stream, const UserId& userId, Word browserTrackerId, const AssetId& assetId, int slot);
void formFieldValidation(Stream stream, Word context, Word field, Word errorText);
void formInteraction(Stream stream, Word context, Word field, Word actionType);
void gameDetailReferral(Stream stream, Word context, Word page, int totalItems, const PlaceId& placeId, bool isAd);
void gameDetailsPeekViewEvents(Stream stream, Word eventName, const UniverseId& universeId, Word source, int index);
void gamePlayIntent(Stream stream, Word context, const PlaceId& placeId, const PlaceId& rootPlaceId,
                    OptionalWord referralSource = {});
void gamesPageInteraction(Stream stream, Word context, Word actionType, Word actionValue, int selectedIndex);
void joinGameInPlacesList(Stream stream, const UserId& playerId, const PlaceId& placeId, const PlaceId& rootPlaceId,
                          OptionalWord gameInstanceId = {});
void nsOpenContent(Stream stream, Word context, int unreadCount);
void openModalFromGameTile(Stream stream, const PlaceId& placeId);
void moreMenuToCatalogButton(Stream stream);
void openedEmotesPage(Stream stream, const UserId& userId, Word browserTrackerId);
void pageHeartbeat(Stream stream, int beat, OptionalWord page = {});
void peopleListInteraction(Stream stream, Word eventName, const UserId& friendId, int position);
void peopleListJoinGame(Stream stream, const UserId& friendId, int position, const PlaceId& rootPlaceId,
                        OptionalWord gameInstanceId = {});
void peopleListViewGameDetail(Stream stream, const UserId& friendId, int position, const PlaceId& rootPlaceId,
                              Word fromWhere);
void quickGameLaunch(Stream stream, Word context, Word stage, OptionalWord reason = {});
void screenLoaded(Stream stream, Word context);
void search(Stream stream, Word context, Word act, OptionalWord keyword = {});
void touchSwipe(Stream stream, Word context, Word elementName, std::optional<Direction> direction,
                OptionalWord extraData = {});
void uniPageLoad(Stream stream, Word context, AppPage page, Word detail);
void userInteractions(Stream stream, Word context);
void usersFriendsPresenceOnAppStartup(const kelta::State& state, const Analytics& analytics);

// Of a game's details; the place is the game's root.
namespace GameDetailsEvents {
void Favorite(Stream stream, Word context, const PlaceId& placeId, bool isOn);
void Follow(Stream stream, Word context, const PlaceId& placeId, bool isOn);
void ShareGameToChat(Stream stream, Word context, const PlaceId& placeId);
void GameDetailsSubpage(Stream stream, Word context, const PlaceId& placeId, Word subpage);
void Vote(Stream stream, Word context, const PlaceId& placeId, VoteStatus vote, VoteStatus curVote);
void OpenMore(Stream stream, Word context, const PlaceId& placeId);  // of some users only
}  // namespace GameDetailsEvents

}  // namespace events
