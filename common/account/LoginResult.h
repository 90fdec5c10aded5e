#pragma once

#include <optional>
#include <string>

#include "common/Ids.h"

class Json;

struct TwoStepVerificationData {
  std::string mediaType = {};  // "Email": where the code went
  std::string ticket = {};     // goes back with the code
  bool operator==(const TwoStepVerificationData&) const = default;
};

// What the authentication service answers to a name and a password.
struct LoginResult {
  UserId userId = "0";  // "0": unknown, nobody has been signed in
  std::string userName = {};
  std::optional<TwoStepVerificationData> twoStepVerificationData = {};  // the service asks for a second step
  bool operator==(const LoginResult&) const = default;

  static LoginResult fromJsonData(const Json& json);  // throws for a reply without a user
  bool hasTwoStepData() const { return twoStepVerificationData.has_value(); }
};
