#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "base/Error.h"
#include "common/Ids.h"
#include "site/Line.h"

namespace site {

enum class Presence { Offline, Online, InGame, InTool };  // as the presence service numbers them

struct Whereabouts {
  double since = 0;  // in seconds since the program's start
  Presence presence = Presence::Offline;
  UniverseId gameId = {};  // played, or worked on
};

struct Avatar {  // how somebody looks, in the avatar service's words
  std::string type = "R15";
  std::map<std::string, double> scales = {{"height", 1}, {"width", 1},    {"depth", 1},
                                          {"head", 1},   {"bodyType", 0}, {"proportion", 0}};
  std::map<std::string, std::string> colors;  // by part: numbers of the palette
  std::vector<std::string> items;             // worn, without emotes

  void paint(const std::string& color);  // all over
};

struct Outfit : Avatar {
  std::string id, name;
  std::string bundle;  // whose own it is; "" for one that a user has made
  bool isEditable = false;
};

struct Person {
  UserId id;
  std::string name, displayName, about;
  std::string ageGroup;  // "under 13", "13-17", "18+"
  int membership = 0;
  std::vector<Whereabouts> presence;  // one after the other
  std::vector<UserId> friends;
  std::vector<UniverseId> favorites, played;  // the latest first
  std::map<UniverseId, bool> votes;           // up or down
  int tokka = 0, tokkaElsewhere = 0;          // the second can be spent on other devices only
  std::set<std::string> products;             // bought games

  Avatar avatar;
  std::map<int, std::string> emotes;              // by slot
  std::vector<std::string> items, outfits, worn;  // what they own, and have worn; the newest first
  std::string backdrop = "#C3C9D1";               // of their pictures
  double dressedAt = -60;                         // when their pictures were last outdated; drawing takes a moment
};

struct Account {  // what lets a person sign in
  UserId id;
  std::string email, phone, password;
  bool isVerified = false;  // the e-mail address
  std::string asks;         // for more than the password: "twoStep", "captcha", or "patience" while it is locked
};

struct SocialLink {
  std::string kind, title, address;
};

struct Game {  // by its universe
  UniverseId id;
  PlaceId placeId;
  std::string name, description, genre;
  std::string creatorType, creatorId, creator;  // "User" or "Group"
  std::int64_t playing = 0, upVotes = 0, downVotes = 0, favorites = 0, visits = 0;
  std::string created, updated;  // days: "2026-12-03"
  int maxPlayers = 0, price = 0;
  std::string playability;
  int pictures = 0;
  std::string video;  // its title; "" for none
  std::vector<SocialLink> socialLinks;
  std::vector<std::string> emblems;  // of its pictures

  std::string productId() const { return "6" + id; }  // of access to it
  std::string pictureId(int number) const;            // the first is 1; 0 for its video
};

struct Sort {
  std::string name, displayName;    // in English
  std::vector<std::string> groups;  // that show it
  std::vector<UniverseId> games;    // "3104*" for a sponsored one
};

struct Message {
  std::string id;
  UserId senderId;
  double sent = 0;   // in seconds since the program's start
  std::string text;  // or a link to a game
  UniverseId gameId;
};
struct Conversation {
  ConversationId id;
  std::string title;              // "" for one that the people make
  std::vector<UserId> people;     // who began it comes first
  std::vector<Message> messages;  // the newest last
  std::map<UserId, int> unread;   // the newest so many
  bool isGroup = false;
  UniverseId pinnedGame;
  double begun = 0;

  bool holds(const UserId& id) const { return std::find(people.begin(), people.end(), id) != people.end(); }
  int unreadBy(const UserId& id) const {
    const auto found = unread.find(id);
    return found == unread.end() ? 0 : found->second;
  }
  double lastUpdated() const { return messages.empty() ? begun : messages.back().sent; }
};
bool isModerated(const std::string& text);  // what nobody may say here: "fiddlesticks"
std::string asHeard(std::string text);      // by others than its writer: "####" for "gadzooks"

struct Item {  // something to wear, or a bundle of it
  std::string id, type, name, description;
  std::string creatorType, creatorId, creator;
  int price = -1;                  // below 0: not sold by itself
  std::string limited;             // "Limited": only those who have one sell it; "LimitedUnique": once all are sold
  int copies = 0, copiesLeft = 0;  // of a limited one
  std::string status;              // "New", "Sale"
  std::string refusal;             // why nobody gets it, though it is for sale; for "Under13" only they don't
  std::int64_t favorites = 0, purchases = 0;
  int originalPrice = 0, resales = 0, averagePrice = 0;  // of one that people sell on
  bool isUsers = false;                                  // from the start
  std::vector<std::string> contains;
  std::string color, color2, pattern, shape;

  bool isBundle() const { return !contains.empty(); }
  bool isCharacter() const { return type == "BodyParts"; }  // else a bundle holds movements, and nothing to stand in
  bool isForSale() const { return price >= 0 && refusal != "NotForSale"; }
  bool isResold() const { return limited == "Limited" || (limited == "LimitedUnique" && copiesLeft == 0); }
  std::string productId() const { return "6" + id; }
  int typeNumber() const;  // as the services write it; 0 for a bundle
};

struct Copy {  // of a limited thing
  std::string id, item;
  UserId owner;
  int serial = 0;  // 0: not numbered
  int price = 0;   // that its owner asks; 0: not for sale
};

struct BodyColor {
  std::string color, name;  // "#D9CFC4"
  bool isOffered = false;   // in the avatar rules
};

class Refusal : public Failure {  // the answer to a call that cannot be served
 public:
  Refusal(int httpStatus, const std::string& why) : Failure(why), status(httpStatus) {}
  int status;
};

// A small platform: people, games and things from data/world, and what the user changes while it runs.
struct World {
  World();
  std::map<UserId, Person> people;
  std::map<UserId, Account> accounts;
  std::map<UniverseId, Game> games;
  std::vector<Sort> sorts;
  std::map<ConversationId, Conversation> conversations;
  std::map<std::string, Item> items;
  std::map<std::string, Outfit> outfits;
  std::map<std::string, Copy> copies;
  std::vector<std::string> gifts;               // what everybody has
  std::map<std::string, BodyColor> bodyColors;  // by the palette's number
  UserId userId;                                // of the signed-in user; "" for nobody
  UserId callerId;                              // who calls a service, if not the user
  Line line{userId};
  std::map<AssetId, std::string> assetReviews;  // "ReviewPending", "Moderated"; the other assets are approved

  // For a service: these refuse the call where there is none.
  Person& user();                      // who calls
  Person& user(const UserId& wanted);  // the same, if it is the one that the call names
  Game& game(const UniverseId& id);
  Game& gameOf(const PlaceId& placeId);
  Item& item(const std::string& id, const std::string& kind);                   // an "Asset" or a "Bundle"
  Conversation& talk(const ConversationId& id);                                 // that they are in
  std::vector<const Conversation*> talks(const std::vector<std::string>& ids);  // without those they are not in

  const Whereabouts& whereabouts(const Person& person) const;  // now
  const Game* gameAt(const PlaceId& placeId) const;            // null for an unknown place
  std::string playabilityOf(const Game& game);                 // "Playable", or why the user may not play it
  std::vector<const Copy*> offers(const Item& item) const;     // of people who have one; the cheapest first
  std::string nextId();
  void play(const PlaceId& placeId);  // the user is there now; nothing for an unknown place

  // Whom these concern hears of them.
  Conversation& talkWith(const UserId& personId);  // the caller alone with them; begun if there was none
  const Message& say(Conversation& talk, const UserId& senderId, std::string text, const UniverseId& gameId = {});
  void tell(const UserId& personId, const Conversation& talk, std::string type, Json::Record detail = {});
  void tellAll(const Conversation& talk, const std::string& type, const Json::Record& detail = {});

 private:
  int _lastId = 50000;
};

}  // namespace site
