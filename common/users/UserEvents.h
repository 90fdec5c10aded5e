#pragma once

#include "base/Json.h"
#include "engine/Owner.h"

class Session;

// Where the people whom the store knows are, and who has become a friend or is one no longer, as the host tells of it.
// After a break of the connection the site is asked for all that.
class UserEvents final : public Owner {
 public:
  explicit UserEvents(Session& session);
  ~UserEvents() override = default;

 private:
  void followFriendship(const Json& detail);
  void followPresences(const Json::List& people);

  Session& _session;
};
