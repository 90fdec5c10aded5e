#pragma once

#include <memory>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/Json.h"
#include "base/Promise.h"
#include "base/Signal.h"
#include "engine/host/Players.h"

namespace engine {

struct ConsoleLogIn {
  int result = -1;  // 0: signed in
  LocalPlayer player;
};

struct ConsoleProduct {
  std::string id, name, price;  // as the store writes them
};

// The console around a program: accounts, windows, games, store, people. Calls take as long as a person does, and any
// of them may fail; numbers are the console's own.
class ConsoleBridge {
 public:
  virtual ~ConsoleBridge() = default;

  virtual Promise<int> pickAccount(int gamepad) = 0;  // 0: picked, 1: nobody
  virtual Promise<int> hasLinked() = 0;
  virtual Promise<ConsoleLogIn> logIn() = 0;
  virtual Promise<int> signUp(std::string name, std::string password) = 0;
  virtual Promise<int> link(std::string name, std::string password) = 0;
  virtual Promise<int> setCredentials(std::string name, std::string password) = 0;
  virtual Promise<int> unlink() = 0;
  virtual Promise<bool> hasSeenCrossPlayWelcome() = 0;

  // One keyboard: whoever opens it anew ends the wait of the one before, who hears nothing of what is typed.
  struct Typing {
    std::string title = {}, description = {}, text = {};
    bool isPassword = false;
  };
  virtual Promise<std::string> keyboard(Typing typing) = 0;

  virtual Promise<Done> showParty() = 0;
  virtual Promise<Done> showProfile(std::string consoleId) = 0;
  virtual Promise<Done> showHelp() = 0;
  virtual Promise<Done> showProduct(std::string id) = 0;
  virtual Promise<Done> openAddress(std::string address) = 0;
  virtual Promise<Done> saveSettings() = 0;
  virtual std::string version() const = 0;
  virtual std::string siteInfo() const = 0;
  virtual bool isSandbox() const = 0;

  virtual Promise<Done> beginGame(int joinType, std::string id) = 0;
  virtual Json shared() const = 0;
  virtual void setShared(Json record) = 0;
  Signal<int, const std::string&> gameJoined;  // result (0: in the game), place
  Signal<int> viewChanged;                     // 0: the program, 1: the game
  Signal<> unconstrained, suspended;

  virtual Promise<std::vector<ConsoleProduct>> catalogue() = 0;
  virtual Promise<int> buy(std::string product) = 0;  // 0: bought
  Signal<int, const std::string&> consumed;           // result (3: credited), items

  virtual Promise<Done> award(std::string name) = 0;
  virtual Promise<bool> hasAward(std::string id) = 0;
  virtual void heroStat(const std::string& name, double value) = 0;
  virtual Promise<int> partyMembers() = 0;
  Signal<> partyChanged;
  virtual Promise<std::pair<bool, std::string>> privilege(int number) = 0;  // whether it is given, and why
};

// The console's own user, who plays with one gamepad.
class PlatformUserService {
 public:
  virtual ~PlatformUserService() = default;
  virtual Promise<int> registerUser(int gamepad) = 0;  // 0: done, 1: nobody is signed in with it
  virtual std::string displayName() const = 0;
  virtual std::string platformId() const = 0;
  Signal<int> signedOut;  // why: 0 to 7
  Signal<> gamepadRemoved, gamepadAdded;
};

struct PlatformFriend {
  std::string xuid, gamertag, xboxStatus, kivorauid, kivoraName, kivoraStatus, placeId, lastLocation;
  bool operator==(const PlatformFriend&) const = default;
};

class PlatformFriendService {
 public:
  virtual ~PlatformFriendService() = default;
  virtual Promise<std::vector<PlatformFriend>> friends() = 0;
  Signal<const std::vector<PlatformFriend>&> changed;
};

struct Console {  // null: not on a console
  std::shared_ptr<ConsoleBridge> bridge;
  std::shared_ptr<PlatformUserService> user;
  std::shared_ptr<PlatformFriendService> friends;
};

}  // namespace engine
