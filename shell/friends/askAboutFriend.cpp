#include "shell/friends/askAboutFriend.h"

#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "shell/games/startGame.h"
#include "shell/panels/ask.h"
#include "shell/screens/actions.h"

namespace shell {

Promise<Done> askAboutFriend(Session& session, Friend about) {
  enum class Wish : std::uint8_t { Join, SeeGame, SeeProfile };
  const auto bridge = engine::current().host().console.bridge;
  std::vector<Wish> wishes;
  std::vector<Words> buttons;
  const auto offer = [&](Wish wish, const char* words) {
    wishes.push_back(wish);
    buttons.emplace_back(words);
  };
  const bool isPlaying = about.status == FriendStatus::InGame && !about.userId.empty();
  if (isPlaying) offer(Wish::Join, "Shell.JoinGameWord");
  if (isPlaying && !about.placeId.empty()) offer(Wish::SeeGame, "Shell.ViewGameDetailsWord");
  if (bridge && !about.consoleId.empty()) offer(Wish::SeeProfile, "Shell.ViewGamerCardWord");

  const auto pressed = co_await ask(session.store, {.text = buttons.empty() ? "Shell.EmptyFriendSideBarWord" : "",
                                                    .buttons = buttons,
                                                    .look = PanelLook::SideBar,
                                                    .sound = Sound::SideMenuSlideIn,
                                                    .report = {{"WidgetName", "FriendsSideBar"}}});
  if (!pressed) co_return Done{};
  switch (wishes.at(*pressed)) {
    case Wish::Join: followIntoGame(session, about.userId); break;
    case Wish::SeeGame:
      session.dispatch(actions::OpenScreen{{.screen = Screen::GameDetail, .placeId = about.placeId}});
      break;
    case Wish::SeeProfile: (void)bridge->showProfile(about.consoleId); break;  // the console tells what went wrong
  }
  co_return Done{};
}

}  // namespace shell
