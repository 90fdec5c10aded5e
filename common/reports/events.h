#pragma once

#include <optional>
#include <string>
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

constexpr Word AVATAR_FEATURE = "UniAvatarExperience";  // the redesigned avatar editor and the catalog

void appStageLoaded(Stream stream, Word context, Word appStage);
void avatarToCatalogButton(Stream stream);
void buttonClick(Stream stream, Word context, Word buttonName, OptionalWord extraData = {});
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

// Of the avatar editors; the redesigned one names its `feature`.
namespace AvatarEvents {
void PropertyChanged(Stream stream, Word context, Word property, Word value, int category, int tab,
                     OptionalWord feature);
void EquippedEmote(Stream stream, const UserId& userId, const AssetId& assetId, int slot, OptionalWord feature);
void OpenedEmotesPage(Stream stream, const UserId& userId, OptionalWord feature);
void NavigationTab(Stream stream, Word category, Word tab);
void ShopForMore(Stream stream, Word category, Word tab);
void BackFromCatalog(Stream stream);
void FullView(Stream stream, Word context, bool isOpen);  // nothing but the figure
void ListOnly(Stream stream, Word context, bool isOpen);  // no figure
}  // namespace AvatarEvents

// Of the catalog. A thing's kind is an asset type's number or a bundle's type.
namespace CatalogEvents {
struct Listed {  // where a thing stood that was tapped or seen
  int page = 1, rank = 1;
  std::string category = {}, tab = {};
  std::optional<std::string> keyword = {};  // of the search that found it
};
void Referral(Stream stream, Word context, const Listed& place, Word itemId, Word itemType, OptionalWord kind);
void Impression(Stream stream, Word context, const Listed& place, Word itemId, Word itemType, OptionalWord kind);
void Purchase(Stream stream, bool isBundle, Word itemId, Word kind, std::optional<double> price);
void NavigationTab(Stream stream, Word category, Word tab);
void Customize(Stream stream);  // a thing's details were left for the avatar editor
void Details(Stream stream, Word itemId, Word itemType, bool isExpanded);  // the sheet with them, or else closed
void MoreMenuButton(Stream stream);
}  // namespace CatalogEvents

}  // namespace events
