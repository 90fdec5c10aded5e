#include <gtest/gtest.h>

#include "common/account/actions.h"
#include "common/program/Surroundings.h"
#include "common/session/WhileSignedIn.h"
#include "engine/Rig.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/screens/actions.h"
#include "shell/settings/slices.h"
#include "shell/settings/thunks.h"
#include "site/Site.h"

namespace shell {

namespace {

// People say what they like for an evening, one after the other, while the site refuses, breaks down, loses answers and
// gives them late.
class EveningsTest : public testing::TestWithParam<int> {
 protected:
  enum class Trouble { None, Refuses, IsDown, LosesAnswers, IsLate };

  EveningsTest() {
    rig.seed(GetParam());
    signIn("1001");
  }

  std::optional<engine::WebAnswer> answer(const engine::WebRequest& request) {
    if (trouble == Trouble::Refuses) return engine::WebAnswer{httpReply(500, "{}")};
    if (trouble == Trouble::IsDown) return engine::WebAnswer{httpReply(HttpProblem::ConnectFail)};
    std::optional<engine::WebAnswer> answer = site.answer(request);
    if (answer && request.method == "POST" && trouble == Trouble::LosesAnswers)
      answer->reply = httpReply(HttpProblem::TimedOut);
    if (answer && trouble == Trouble::IsLate) answer->delay = engine::random() * 12;
    return answer;
  }

  void signIn(const UserId& user) {
    site.world.userId = user;
    around.store.dispatch(::actions::SetLocalUserId{user});
    around.session.begin(user);
    WhileSignedIn::startAll(Program::Shell, around.session);
  }
  void signOut() {
    endRequestSession(around.session);
    around.store.reset({});
  }

  static int any(std::size_t count) { return static_cast<int>(engine::random(0, static_cast<long>(count) - 1)); }
  void doSomething() {
    const PlaceId& place = PLACES.at(any(PLACES.size()));
    switch (any(6)) {
      case 0:
      case 1: return changeFavorite(place);
      case 2:
        return void(thunks::PostVote(around.session, place, std::array<std::optional<bool>, 3>{true, false}[any(3)]));
      case 3:
        if (around.store.state()[slices::GameplaySettings].isCrossPlayOn)  // else it is loading
          (void)thunks::ChangeCrossPlay(around.session, any(2) == 0);
        return;
      case 4: return around.store.dispatch(actions::SelectTab{HubTab::Home});
      default: return visit();
    }
  }
  void changeFavorite(const PlaceId& placeId) {
    const Shared<Place> place = around.store.state()[slices::Places].get(placeId);
    if (place && place->details) (void)thunks::SetFavorite(around.session, placeId, !place->details->isFavorited);
  }
  void visit() {
    for (const PlaceId& place : PLACES) {
      (void)thunks::FetchPlaceDetails(around.session, place);
      (void)thunks::FetchPlaceVotes(around.session, place);
    }
  }

  void expectWhatTheSiteHolds() {
    trouble = Trouble::None;
    rig.advance(120, 0.1);
    visit();
    rig.advance(5, 0.1);
    const kelta::State now = around.store.state();
    const site::Person& user = site.world.user();
    for (const PlaceId& id : PLACES) {
      const Shared<Place> place = now[slices::Places].get(id);
      const site::Game& game = site.world.gameOf(id);
      const bool isFavorite = std::ranges::find(user.favorites, game.id) != user.favorites.end();
      EXPECT_EQ(place->details->isFavorited, isFavorite) << id;
      EXPECT_EQ(isAmong(now[slices::Sorts].shownOf(SortKind::MyFavorite)->entries, id), isFavorite) << id;
      const auto vote = user.votes.find(game.id);
      EXPECT_EQ(place->ownVote->vote, vote == user.votes.end() ? std::nullopt : std::optional(vote->second)) << id;
      EXPECT_EQ(place->upVotes, game.upVotes) << id;
    }
    EXPECT_EQ(now[slices::GameplaySettings].isCrossPlayOn, isCrossPlayOnThere());
  }
  bool isCrossPlayOnThere() {
    const auto answer = site.answerAs(
        site.world.userId,
        {.method = "GET", .url = "https://api.kivora.example/user/CrossPlayStatus", .authenticated = true});
    return Json::parse(answer->reply.Body)["isEnabled"].boolean() == true;
  }

  const std::vector<PlaceId> PLACES = {"2001", "2002", "2003", "2004"};
  site::Site site;
  Trouble trouble = Trouble::None;
  Rig rig{{.viewport = {1920, 1080}, .site = [this](const engine::WebRequest& request) { return answer(request); }}};
  Surroundings around;
};

TEST_P(EveningsTest, EndWithWhatTheSiteHolds) {
  for (const char* const user : {"1001", "1007", "1001"}) {
    signOut();
    signIn(user);
    for (int step = 0; step < 40; ++step) {
      if (any(5) == 0) trouble = static_cast<Trouble>(any(5));
      doSomething();
      rig.advance(engine::random() * 4, 0.1);
    }
    expectWhatTheSiteHolds();
  }
}

INSTANTIATE_TEST_SUITE_P(Any, EveningsTest, testing::Range(1, 7));

}  // namespace

}  // namespace shell
