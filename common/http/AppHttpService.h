#pragma once

#include "common/http/Networking.h"
#include "engine/Tasks.h"

// Networking that signs the person out when the site no longer knows them. However many calls hear so at once, it
// happens once; the replies to the sign-out itself start no other.
class AppHttpService : public Networking {
 public:
  // `signOut(networking)` ends when its own requests have.
  explicit AppHttpService(std::function<Promise<Done>(const Networking&)> signOut) : _signOut(std::move(signOut)) {}

  Request request(std::string url, std::string method = "GET", RequestOptions options = {}) const override;

 private:
  Promise<Done> watch(Request request) const;

  std::function<Promise<Done>(const Networking&)> _signOut;
  mutable Busy _signingOut;
  mutable int _signOuts = 0;
};
