#pragma once

#include <cstdint>
#include <map>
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
  std::vector<Whereabouts> presence;  // one after the other
  std::vector<std::string> friends;   // ids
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
};

struct Message {
  std::string id, senderId;
  double sent = 0;           // in seconds since the program's start
  std::string text, gameId;  // one of the two: words, or a link to a game
};
struct Conversation {
  std::string id, title;
  std::vector<std::string> people;  // ids
  std::vector<Message> messages;    // the newest last
  int unread = 0;
  bool isGroup() const { return people.size() > 2; }
};

class NotSignedIn : public Failure {  // answered with 401
 public:
  NotSignedIn() : Failure("NotSignedIn") {}
};

// A small platform: people and games from data/world, and what the user changes while it runs.
struct World {
  World();
  std::map<std::string, Person> people;
  std::map<std::string, Game> games;
  std::map<std::string, Conversation> conversations;
  std::string userId;                               // of the signed-in user; "" for nobody
  std::map<std::string, std::string> assetReviews;  // "ReviewPending", "Moderated"; the other assets are approved

  const Person& user() const;                                             // throws NotSignedIn
  const Whereabouts& whereabouts(const Person& person) const;             // now
  const Game* gameAt(const std::string& placeId) const;                   // null for an unknown place
  Conversation& talkWith(const std::string& personId);                    // the two alone; begun if there was none
  Message& say(Conversation& conversation, const std::string& senderId);  // now
  std::string nextId();

 private:
  int _lastId = 50000;
};

}  // namespace site
