#include "site/World.h"

namespace site {

World::World() : userId("1001") {
  const std::vector<Person> everybody = {
      {"1001", "MiraStone", "Mira", "I build lighthouses.", 1, {"1002", "1003", "1005", "1007", "1008"}},
      {"1002", "OakAndEmber", "Tobias", "Campfires, maps and long walks.", 0, {"1001", "1003"}},
      {"1003", "pixel_heron", "Yuki", "Birds, mostly.", 2, {"1001", "1002", "1004"}},
      {"1004", "GravelRunner", "Amara", "Fastest lap on Rally Ridge!", 0, {"1003"}},
      {"1005", "QuietComet", "Leon", "", 0, {"1001"}},
      {"1006", "TinyForge", "Tiny Forge", "We make small worlds with big doors.", 2, {}},
      {"1007", "Nightingale77", "Inés", "Singing in the elevator.", 1, {"1001"}},
      {"1008", "baker_of_bricks", "Sunil", "Fresh bricks every morning.", 0, {"1001"}},
  };
  for (const Person& person : everybody) people[person.id] = person;

  const std::vector<Place> games = {
      {"2001", "3001", "Lighthouse Keepers", "Keep the light burning through the storm.", "1006", 18'420},
      {"2002", "3002", "Rally Ridge", "Race your friends across the mountains.", "1004", 9'312},
      {"2003", "3003", "Bakery Tycoon", "From one oven to a whole street.", "1008", 41'077},
      {"2004", "3004", "Hide in the Museum", "Stand very still.", "1006", 6'540},
      {"2005", "3005", "Sky Gardens", "Plant, build and fly.", "1003", 2'205},
      {"2006", "3006", "The Last Train Home", "A mystery for four passengers.", "1007", 873},
  };
  for (const Place& place : games) places[place.id] = place;
}

}  // namespace site
