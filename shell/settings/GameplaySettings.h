#pragma once

#include <optional>
#include <string>

namespace shell {

struct Privilege {  // of the console's user
  bool isGiven = false;
  std::string textKey = "ErrorWord";  // names its status
  std::string status = "Error";       // "NoIssue", "Banned", "PurchaseRequired", or what else the console says
  bool operator==(const Privilege&) const = default;
};

struct Privileges {
  Privilege multiplayer, sharedContent;
  bool operator==(const Privileges&) const = default;
};

struct GameplaySettings {  // nothing for what is not known yet
  std::optional<bool> isCrossPlayOn;
  std::optional<Privileges> privileges;
  bool operator==(const GameplaySettings&) const = default;
};

}  // namespace shell
