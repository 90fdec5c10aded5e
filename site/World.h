#pragma once

#include <map>
#include <string>
#include <vector>

namespace site {

enum class Presence { Offline, Online, InGame, InTool };  // as the presence service numbers them

struct Person {
  std::string id, name, displayName, description;
  int membership = 0;
  Presence presence = Presence::Offline;
  std::string placeId;               // of the game, while in one
  double hoursAway = 0;              // since last online
  std::vector<std::string> friends;  // ids
};

struct Place {  // a game, by the place where it starts
  std::string id, universeId, name, description, creatorId;
  int playing = 0;
};

struct Message {
  std::string id, senderId;
  double sent = 0;               // since 1970
  std::string text, universeId;  // one of the two: words, or a link to a game
};
struct Conversation {
  std::string id, title;
  std::vector<std::string> people;  // ids
  std::vector<Message> messages;    // the newest last
  bool isGroup() const { return people.size() > 2; }
};

// A small platform: people, games, and what the signed-in user changes while it runs.
struct World {
  World();
  std::map<std::string, Person> people;
  std::map<std::string, Place> places;
  std::map<std::string, Conversation> conversations;
  std::string userId;                               // of the signed-in user
  std::map<std::string, std::string> assetReviews;  // "ReviewPending", "Moderated"; the other assets are approved

  const Place* game(const std::string& universeId) const;  // null for an unknown one
  Conversation& talkWith(const std::string& personId);     // the two alone; begun if there was none
  Message& say(Conversation& conversation, const std::string& senderId, double sent);
  std::string nextId();

 private:
  int _lastId = 5000;
};

}  // namespace site
