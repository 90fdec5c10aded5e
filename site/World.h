#pragma once

#include <algorithm>
#include <cstdint>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "base/Error.h"

namespace site {

enum class Presence { Offline, Online, InGame, InTool };  // as the presence service numbers them

struct Whereabouts {
  double since = 0;  // in seconds since the program's start
  Presence presence = Presence::Offline;
  std::string gameId = {};  // played, or worked on
};

struct Person {
  std::string id, name, displayName, about;
  std::string ageGroup;  // "under 13", "13-17", "18+"
  int membership = 0;
  std::vector<Whereabouts> presence;           // one after the other
  std::vector<std::string> friends;            // ids
  std::string outfit;                          // the one worn; "" for what the id draws by lot
  std::vector<std::string> favorites, played;  // games, the latest first
  int tokka = 0;
  std::set<std::string> products;  // bought
};

struct Account {  // what lets a person sign in
  std::string id, email, phone, password;
  bool isVerified = false;  // the e-mail address
  std::string asks;         // for more than the password: "twoStep", "captcha", or "patience" while it is locked
};

struct SocialLink {
  std::string kind, title, address;
};

struct Game {  // by its universe
  std::string id, placeId, name, description, genre;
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
};

struct Sort {
  std::string name, displayName;
  std::vector<std::string> groups;  // that show it
  std::vector<std::string> games;   // by id; "3104*" for a sponsored one
};

struct Message {
  std::string id, senderId;
  double sent = 0;           // in seconds since the program's start
  std::string text, gameId;  // one of the two: words, or a link to a game
};
struct Conversation {
  std::string id, title;            // "" for a title that the people make
  std::vector<std::string> people;  // ids; who began it comes first
  std::vector<Message> messages;    // the newest last
  int unread = 0;                   // by the user: the newest so many
  bool isGroup = false;
  std::string pinnedGame;
  double begun = 0;

  bool holds(const std::string& id) const { return std::find(people.begin(), people.end(), id) != people.end(); }
  double lastUpdated() const { return messages.empty() ? begun : messages.back().sent; }
};
bool isModerated(const std::string& text);  // what nobody may say here: "fiddlesticks"

struct Item {  // something to wear, or a bundle of it
  std::string id, type, name;
  std::string color, color2, pattern, shape;
};

struct Outfit {
  std::string id, name, avatarType, bodyColor;
  std::string bundle;  // whose own it is; "" for one of the user's
  bool isEditable = false;
  std::vector<std::string> items;
};

class Refusal : public Failure {  // the answer to a call that cannot be served
 public:
  Refusal(int httpStatus, const std::string& why) : Failure(why), status(httpStatus) {}
  int status;
};

// A small platform: people, games and things from data/world, and what the user changes while it runs.
struct World {
  World();
  std::map<std::string, Person> people;
  std::map<std::string, Account> accounts;  // by person
  std::map<std::string, Game> games;
  std::vector<Sort> sorts;
  std::map<std::string, Conversation> conversations;
  std::map<std::string, Item> items;
  std::map<std::string, Outfit> outfits;
  std::map<std::string, std::string> bodyColors;    // "#D9CFC4" by the palette's number
  std::string userId;                               // of the signed-in user; "" for nobody
  std::map<std::string, std::string> assetReviews;  // "ReviewPending", "Moderated"; the other assets are approved

  // For a service: these refuse the call where there is none.
  Person& user();                           // signed in
  Person& user(const std::string& wanted);  // the same, if it is the one that the call names
  Game& game(const std::string& id);
  Conversation& talk(const std::string& id);  // that the user is in

  const Whereabouts& whereabouts(const Person& person) const;             // now
  const Game* gameAt(const std::string& placeId) const;                   // null for an unknown place
  Conversation& talkWith(const std::string& personId);                    // the two alone; begun if there was none
  Message& say(Conversation& conversation, const std::string& senderId);  // now
  std::string nextId();

 private:
  int _lastId = 50000;
};

}  // namespace site
