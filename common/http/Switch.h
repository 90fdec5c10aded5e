#pragma once

#include <functional>
#include <string>

#include "base/Promise.h"

class Session;

// What a person turns on and off at the site, such as a favourite.
struct Switch {
  std::string key;                          // tells one from another
  std::function<void(bool)> show;           // in the store
  std::function<Promise<Done>(bool)> send;  // to the site
  std::function<Promise<bool>()> ask;       // what holds there
};

// Shows the wish at once, and sends it until the site has the last one: one request at a time, so that none overtakes
// another. After a lost answer the site is asked what holds, until it has said so. What it did not fulfil is shown no
// longer, and rejects.
Promise<Done> turn(Session& session, Switch what, bool isOn);

// For a fetch that tells of switches, made before it asks: a wish may be newer than the reply.
class SwitchesBefore {
 public:
  SwitchesBefore();
  bool isOn(const std::string& key, bool isToldOn) const;

 private:
  unsigned long _changes;
};
