#include <gtest/gtest.h>

#include "common/account/actions.h"
#include "common/games/gameThunks.h"
#include "common/games/requests.h"
#include "common/games/slices.h"
#include "common/http/Networking.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

// People say what they like for an evening, while the site refuses, breaks down, loses answers and gives them late.
class GameEvenings : public testing::TestWithParam<int> {
 protected:
  enum class Trouble { None, Refuses, IsDown, LosesAnswers, IsLate };

  GameEvenings() { rig.seed(GetParam()); }

  std::optional<engine::WebAnswer> answer(const engine::WebRequest& request) {
    if (trouble == Trouble::Refuses) return engine::WebAnswer{httpReply(500, "{}")};
    if (trouble == Trouble::IsDown) return engine::WebAnswer{httpReply(HttpProblem::ConnectFail)};
    std::optional<engine::WebAnswer> answer = site.answer(request);
    if (answer && request.method != "GET" && trouble == Trouble::LosesAnswers)
      answer->reply = httpReply(HttpProblem::TimedOut);
    if (answer && trouble == Trouble::IsLate) answer->delay = engine::random() * 12;
    return answer;
  }

  void signIn(const UserId& user) {
    site.world.userId = user;
    store.dispatch(actions::SetLocalUserId{user});
    session.begin(user);
    visit();
  }
  void signOut() {
    endRequestSession(session);
    store.reset({});
  }
  void visit() {
    for (const UniverseId& game : GAMES) {
      (void)thunks::GameFavorites(session, game);
      (void)thunks::GameFollowings(session, game);
      (void)thunks::FetchUserGameVotes(session, game);
      (void)thunks::FetchGameVotes(session, game);
    }
  }
  static int any(std::size_t count) { return static_cast<int>(engine::random(0, static_cast<long>(count) - 1)); }
  void doSomething() {
    const UniverseId& game = GAMES.at(any(GAMES.size()));
    const kelta::State now = store.state();
    switch (any(5)) {
      case 0:
      case 1: return thunks::GamePostFavorite(session, game, !now[slices::GameFavorites].get(game));
      case 2: return thunks::SendGameFollow(session, game, !now[slices::GameFollowings].get(game).isFollowed);
      case 3: return (void)thunks::PatchUserVotes(session, game, static_cast<VoteStatus>(any(3)));
      default: return visit();
    }
  }
  void spendTheEvening(int steps) {
    for (int i = 0; i < steps; ++i) {
      if (any(5) == 0) trouble = static_cast<Trouble>(any(5));
      doSomething();
      rig.advance(engine::random() * 4, 0.1);
    }
  }
  void comeToRest() {
    trouble = Trouble::None;
    rig.advance(120, 0.1);
  }
  // What the store shows.
  std::string here() const {
    std::string text;
    const kelta::State now = store.state();
    for (const UniverseId& game : GAMES) {
      text += now[slices::GameFavorites].get(game) ? "favorite " : "- ";
      text += now[slices::GameFollowings].get(game).isFollowed ? "followed " : "- ";
      text += now[slices::UserGameVotes].get(game).userVote + "; ";
    }
    return text;
  }

  const std::vector<UniverseId> GAMES = {"3001", "3002", "3003"};
  site::Site site;
  Trouble trouble = Trouble::None;
  Rig rig{{.site = [this](const engine::WebRequest& request) { return answer(request); }}};
  Networking networking;
  kelta::Store store;
  Session session{store, networking};
};

TEST_P(GameEvenings, EndWithWhatTheSiteHolds) {
  signIn("1001");
  rig.advance(1);
  spendTheEvening(60);
  comeToRest();
  const std::string shown = here();
  visit();
  rig.advance(5, 0.1);
  EXPECT_EQ(shown, here());
}

TEST_P(GameEvenings, LeaveNothingToTheNextUser) {
  signIn("1002");
  rig.advance(1);
  const std::string own = here();
  signOut();
  signIn("1001");
  spendTheEvening(30);
  signOut();
  signIn("1002");
  comeToRest();
  visit();
  rig.advance(5, 0.1);
  EXPECT_EQ(here(), own);
}

INSTANTIATE_TEST_SUITE_P(Seeds, GameEvenings, testing::Range(0, 12));

}  // namespace
