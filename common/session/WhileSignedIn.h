#pragma once

#include <memory>

class Session;

enum class Program { App, Shell };  // those that somebody signs in to

// What works for the signed-in user of a program registers itself, in its own source. It goes with the log-out:
//
//   const WhileSignedIn SORTS{Program::Shell, [](Session& session) -> std::shared_ptr<void> {
//     return std::make_shared<SortKeeper>(session);
//   }};
class WhileSignedIn {
 public:
  using Start = std::shared_ptr<void> (*)(Session& session);
  WhileSignedIn(Program program, Start start);
  static void startAll(Program program, Session& session);  // once it has begun
};
