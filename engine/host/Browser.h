#pragma once

#include <string>

#include "base/Signal.h"

namespace engine {

// The host's web view over the program.
class Browser {
 public:
  void send(const std::string& command) { sent.fireGuarded(command); }
  void close() { sent.fireGuarded("close"); }
  void copyCookie() { sent.fireGuarded("copyCookie"); }

  Signal<const std::string&, const std::string&> message;  // text, origin
  Signal<> closed, cookieCopied;
  Signal<const std::string&> sent;  // what the program did: a command, "close", "copyCookie"
};

}  // namespace engine
