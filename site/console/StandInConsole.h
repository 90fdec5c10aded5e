#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>

#include "engine/host/Console.h"
#include "site/World.h"

namespace site {

// A console whose user has an account of the site, a new one, none, or one without a password. Every call can be told
// what to answer: `answers["link"] = 11`.
class StandInConsole {
 public:
  StandInConsole(World& world, engine::Console& console);

  enum class Account { Linked, New, WithoutPassword, Guest };
  Account account = Account::Linked;
  std::map<std::string, Json> answers = {};
  std::vector<std::string> calls = {};                                             // without passwords
  std::function<Promise<std::string>(const engine::ConsoleBridge::Typing&)> type;  // who plays the keyboard

  World& world;
};

}  // namespace site
