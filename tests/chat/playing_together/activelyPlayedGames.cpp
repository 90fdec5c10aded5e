#include "chat/playing_together/activelyPlayedGames.h"

#include <gmock/gmock.h>

namespace chat {
namespace {

using testing::ElementsAre;

Shared<User> player(const char* id, const char* game, double lastOnline) {
  return share(User{.id = id, .rootPlaceId = game, .lastOnline = lastOnline});
}

std::vector<std::string> told(
    const std::vector<ActivelyPlayedGame>& games) {  // "place: who who", "*" for the pinned one
  std::vector<std::string> lines;
  for (const ActivelyPlayedGame& game : games) {
    std::string line = (game.isPinned ? "*" : "") + game.placeId + ":";
    for (const Shared<User>& user : game.friends) line += " " + user->id;
    lines.push_back(line);
  }
  return lines;
}

TEST(ActivelyPlayedGames, MostPlayersComeFirstThenWhoWasSeenLast) {
  const std::vector players = {player("1", "10", 5), player("2", "20", 9), player("3", "20", 7), player("4", "30", 8),
                               player("5", "0", 9),  player("6", "30", 2), player("7", "", 9)};
  EXPECT_THAT(told(getSortedGames("", players)), ElementsAre("20: 2 3", "30: 4 6", "10: 1"));
  EXPECT_THAT(told(getSortedGames("10", players)), ElementsAre("*10: 1", "20: 2 3", "30: 4 6"));
  EXPECT_EQ(getSortedGames("10", players), getSortedGamesPlusEmptyPinned("10", players));
}

TEST(ActivelyPlayedGames, APinnedGameThatNobodyPlaysCanStandThere) {
  EXPECT_THAT(told(getSortedGames("40", {player("1", "10", 5)})), ElementsAre("10: 1"));
  EXPECT_THAT(told(getSortedGamesPlusEmptyPinned("40", {player("1", "10", 5)})), ElementsAre("*40:", "10: 1"));
  EXPECT_THAT(told(getSortedGamesPlusEmptyPinned("40", {})), ElementsAre("*40:"));
  EXPECT_TRUE(getSortedGamesPlusEmptyPinned("", {}).empty());
}

}  // namespace
}  // namespace chat
