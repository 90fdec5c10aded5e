#include "site/World.h"

#include <algorithm>

namespace site {

namespace {

const std::vector<Person> PEOPLE = {
    {"1001", "MiraStone", "Mira", "I build lighthouses.", 1, Presence::Online},
    {"1002", "OakAndEmber", "Tobias", "Campfires, maps and long walks.", 0, Presence::InGame, "2001"},
    {"1003", "pixel_heron", "Yuki", "Birds, mostly.", 2, Presence::Online},
    {"1004", "GravelRunner", "Amara", "Fastest lap on Rally Ridge!", 0, Presence::InGame, "2002"},
    {"1005", "QuietComet", "Leon", "", 0, Presence::Offline, "", 5},
    {"1006", "TinyForge", "Tiny Forge", "We make small worlds with big doors.", 2, Presence::InTool, "2004"},
    {"1007", "Nightingale77", "Inés", "Singing in the elevator.", 1, Presence::InGame, "2001"},
    {"1008", "baker_of_bricks", "Sunil", "Fresh bricks every morning.", 0, Presence::Offline, "", 30},
    {"1009", "LanternFox", "Maja", "Night owl. Fox by day.", 0, Presence::InGame, "2008"},
    {"1010", "SaltyHarbor", "Kwame", "Ask me about boats.", 0, Presence::Offline, "", 120},
    {"1011", "velvet_moss", "Chloé", "Slow gardening.", 1, Presence::Online},
    {"1012", "OrbitOtter", "Diego", "Three, two, one, splash.", 0, Presence::Offline, "", 900},
    {"1013", "PaperKites", "Linh", "Folding things that fly.", 0, Presence::Online},
    {"1014", "IronBiscuit", "Henrik", "Speed runs and tea.", 0, Presence::Offline, "", 2},
};

const std::vector<std::pair<std::string, std::vector<std::string>>> FRIENDSHIPS = {
    {"1001", {"1002", "1003", "1004", "1005", "1007", "1008", "1009", "1010", "1011", "1012"}},
    {"1002", {"1003", "1007", "1013"}},
    {"1003", {"1004", "1011"}},
    {"1006", {"1008", "1014"}},
    {"1009", {"1013", "1014"}},
};

const std::vector<Place> GAMES = {
    {"2001", "3001", "Lighthouse Keepers", "Keep the light burning through the storm.", "1006", 18'420},
    {"2002", "3002", "Rally Ridge", "Race your friends across the mountains.", "1004", 9'312},
    {"2003", "3003", "Bakery Tycoon", "From one oven to a whole street.", "1008", 41'077},
    {"2004", "3004", "Hide in the Museum", "Stand very still.", "1006", 6'540},
    {"2005", "3005", "Sky Gardens", "Plant, build and fly.", "1003", 2'205},
    {"2006", "3006", "The Last Train Home", "A mystery for four passengers.", "1007", 873},
    {"2007", "3007", "Harbor Pilots", "Bring the big ships in. Mind the small ones.", "1010", 3'911},
    {"2008", "3008", "Fox and Lantern", "A quiet walk through a dark forest.", "1009", 12'604},
    {"2009", "3009", "Paper Planes Arena", "Fold, throw, win.", "1013", 27'350},
    {"2010", "3010", "Moss Island", "An island that grows while you are away.", "1011", 1'148},
    {"2011", "3011", "Splashdown", "Land the capsule. Stay dry.", "1012", 5'026},
    {"2012", "3012", "Tea Time Speedrun", "Serve forty guests in four minutes.", "1014", 764},
};

}  // namespace

World::World() : userId("1001") {
  for (const Person& person : PEOPLE) people[person.id] = person;
  for (const auto& [id, friends] : FRIENDSHIPS) {
    for (const std::string& other : friends) {
      people[id].friends.push_back(other);
      people[other].friends.push_back(id);
    }
  }
  for (const Place& place : GAMES) places[place.id] = place;
}

const Place* World::game(const std::string& universeId) const {
  const auto found = std::find_if(places.begin(), places.end(),
                                  [&](const auto& place) { return place.second.universeId == universeId; });
  return found == places.end() ? nullptr : &found->second;
}

Conversation& World::talkWith(const std::string& personId) {
  const std::vector<std::string> both = {userId, personId};
  for (auto& [id, conversation] : conversations) {
    if (std::is_permutation(both.begin(), both.end(), conversation.people.begin(), conversation.people.end()))
      return conversation;
  }
  const std::string id = nextId();
  return conversations[id] = {.id = id, .people = both};
}

Message& World::say(Conversation& conversation, const std::string& senderId, double sent) {
  return conversation.messages.emplace_back(Message{.id = nextId(), .senderId = senderId, .sent = sent});
}

std::string World::nextId() { return std::to_string(++_lastId); }

}  // namespace site
