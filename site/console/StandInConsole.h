#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "base/Enumeration.h"
#include "engine/Owner.h"
#include "engine/host/Console.h"
#include "site/Site.h"

namespace site {

// Whether the console's user has an account of the site, and can sign in with it.
ENUMERATION(ConsoleAccount, Linked, New, WithoutPassword, Guest);

// A console around a program. Its user's account is that of the site's user, who is signed in only by the program.
class StandInConsole final : public Owner {
 public:
  StandInConsole(Site& site, engine::Console& console);
  ~StandInConsole() override = default;

  ConsoleAccount account = ConsoleAccount::Linked;
  double delay = 0;                          // in seconds, of each answer
  std::map<std::string, Json> answers = {};  // by call: answers["link"] = 11; null makes it fail
  std::vector<std::string> calls = {};       // with their arguments, but no passwords

  struct Window {  // the console's own, over the program
    std::string title = {}, text = {};
    std::vector<std::string> buttons = {};                     // answered by the number of one, from 0
    std::optional<engine::ConsoleBridge::Typing> typing = {};  // or by a text
    std::string picture = {};                                  // behind it all
  };
  // Who shows them; the answer is null when the person has only left it. Without anybody the usual is answered.
  std::function<Promise<Json>(Window)> show;

  // For whoever plays the device: "account", "delay", "answer.CALL"; "signedOut", "viewChanged" and the others.
  void set(std::string_view name, const Json& to);
  void fire(std::string_view signal, const Json::List& arguments);

 private:
  class Bridge;
  class User;
  class Friends;
  std::vector<engine::PlatformFriend> friends() const;
  void signIn();
  void signOut(int reason);

  Site& _site;
  const UserId _playerId;  // whose name the console shows, whatever account they link
  UserId _userId;          // whose account it is
  bool _isSignedIn = false;
  bool _hadPlayed = false;  // enough games for an award, when they signed in
  int _signOuts = 0;
  const std::shared_ptr<Bridge> _bridge;
  const std::shared_ptr<User> _user;
  const std::shared_ptr<Friends> _friends;
};

}  // namespace site
