#pragma once

#include <memory>
#include <optional>
#include <string>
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
  std::string id, name;
  std::string price, shownPrice;  // "199.99", "$199.99"
};

struct ConsumedItem {
  std::string type, assetId;
  bool operator==(const ConsumedItem&) const = default;
};

struct ConsolePrivilege {
  bool isGiven = false;
  std::string textKey;             // names the status to the person: "PrivilegeAllowedWord"
  std::string status = "NoIssue";  // "Banned", "PurchaseRequired", or what else withholds it
};

// The console around a program: accounts, windows, games, store, people. A call takes as long as the person or the
// service does, and any may fail. Numbers are the console's own: 0 is a success unless it says otherwise.
class ConsoleBridge {
 public:
  virtual ~ConsoleBridge() = default;

  virtual Promise<int> pickAccount(int gamepad) = 0;  // 1: nobody
  virtual Promise<int> hasLinked() = 0;               // 2: no account of the site
  virtual Promise<int> logIn() = 0;                   // the console makes them the local player
  virtual Promise<ConsoleLogIn> logInRecord() = 0;    // the program does
  virtual Promise<int> signUp(std::string name, std::string password) = 0;
  virtual Promise<int> link(std::string name, std::string password) = 0;
  virtual Promise<int> setCredentials(std::string name, std::string password) = 0;
  virtual Promise<int> unlink() = 0;
  virtual Promise<bool> hasSeenCrossPlayWelcome() = 0;

  // There is one keyboard. Whoever opens it ends the wait of the one before, who gets nothing of what is typed; without
  // the person's consent the text comes back as it was.
  struct Typing {
    std::string title = {}, description = {}, text = {};
    bool isPassword = false;
  };
  virtual Promise<std::string> keyboard(Typing typing) = 0;

  virtual Promise<Done> showParty() = 0;
  virtual Promise<Done> showProfile(std::string platformId) = 0;
  virtual Promise<Done> showHelp() = 0;
  virtual Promise<Done> showProduct(std::string id) = 0;
  virtual Promise<Done> openAddress(std::string address) = 0;
  virtual Promise<Done> saveSettings() = 0;
  virtual Promise<std::string> siteInfo() = 0;  // "": there is nothing to tell
  virtual std::string version() const = 0;      // "2.4.10.3"
  virtual bool isSandbox() const = 0;

  virtual Promise<Done> beginGame(int joinType, std::string id) = 0;
  virtual Json shared() const = 0;  // a record that running games can read
  virtual void setShared(Json record) = 0;
  Signal<int, const std::string&> gameJoined;  // result, place
  Signal<int> viewChanged;                     // who has the screen now: 0 the program, 1 a game
  Signal<> suspended, unconstrained;

  virtual Promise<std::vector<ConsoleProduct>> catalogue() = 0;
  virtual Promise<int> buy(std::string productId) = 0;
  Signal<int, const std::vector<ConsumedItem>&> consumed;  // 3: credited

  virtual Promise<Done> award(std::string name) = 0;
  virtual Promise<bool> hasAward(std::string id) = 0;
  virtual Promise<Done> heroStat(std::string name, std::optional<double> value) = 0;
  virtual Promise<std::vector<std::string>> partyMembers() = 0;  // their platform ids
  virtual Promise<std::vector<std::string>> playersHere() = 0;   // in the user's game: their ids on the site
  Signal<> partyChanged;
  virtual Promise<ConsolePrivilege> privilege(int number) = 0;  // 254: play with others, 247: see what users made
};

// The console's own user, who plays with one gamepad.
class PlatformUserService {
 public:
  virtual ~PlatformUserService() = default;
  virtual Promise<int> registerUser(int gamepad) = 0;  // 1: nobody is signed in with it
  virtual std::string displayName() const = 0;
  virtual std::string platformId() const = 0;
  virtual void leave() = 0;  // the person does not want to go on: `signedOut` follows
  Signal<int> signedOut;     // why: 0 to 7; 6 is the person's own wish
  Signal<> gamepadRemoved, gamepadAdded;
};

struct PlatformFriend {
  std::string xuid, gamertag, xboxStatus, kivorauid, kivoraName, kivoraStatus, placeId, lastLocation;
  bool operator==(const PlatformFriend&) const = default;
};

class PlatformFriendService {
 public:
  virtual ~PlatformFriendService() = default;
  virtual Promise<std::vector<PlatformFriend>> friends() = 0;  // fails until they are known
  Signal<const std::vector<PlatformFriend>&> changed;
};

struct Console {  // null: not on a console
  std::shared_ptr<ConsoleBridge> bridge;
  std::shared_ptr<PlatformUserService> user;
  std::shared_ptr<PlatformFriendService> friends;
};

}  // namespace engine
