#pragma once

#include <map>
#include <string>
#include <vector>

namespace site {

struct Person {
  std::string id, name, displayName, description;
  int membership = 0;
  std::vector<std::string> friends;  // ids
};

struct Place {  // a game, by the place where it starts
  std::string id, universeId, name, description, creatorId;
  int playing = 0;
};

// A small platform: people, games, and what the signed-in user changes while it runs.
struct World {
  World();
  std::map<std::string, Person> people;
  std::map<std::string, Place> places;
  std::string userId;                               // of the signed-in user
  std::map<std::string, std::string> assetReviews;  // "ReviewPending", "Moderated"; the other assets are approved
};

}  // namespace site
