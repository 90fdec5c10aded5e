#pragma once

#include <string>

#include "common/SharedNames.h"
#include "packages/kelta/Slice.h"

SHARED_NAMES(app)

namespace app {

struct SignUpTries {                // how the site has taken the account that is being made
  std::string unansweredName = {};  // in a request without an answer: the account may be there
  int refusals = 0;                 // after each one the fields check anew what they hold
  bool operator==(const SignUpTries&) const = default;
};

namespace actions {
struct SignUpUnanswered {
  static constexpr std::string_view type = "SignUpUnanswered";
  std::string username;
};
struct SignUpRefused {
  static constexpr std::string_view type = "SignUpRefused";
};
}  // namespace actions

namespace slices {
extern const kelta::Slice<app::SignUpTries> SignUpTries;
}

}  // namespace app
