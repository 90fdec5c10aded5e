#pragma once

#include <string>
#include <vector>

#include "base/Promise.h"
#include "common/account/AuthenticationStates.h"
#include "common/account/requests.h"

namespace app {

struct InputIssue {  // a rule, and whether the text keeps it
  std::string textKey = {};
  IssueCondition condition = IssueCondition::Hidden;
  bool isForSite = false;  // to judge
  bool operator==(const InputIssue&) const = default;
};

struct InputValidation {
  std::string input = {};  // what was looked at
  InputValidity validity = InputValidity::Unvalidated;
  std::vector<InputIssue> issues = {};
  bool operator==(const InputValidation&) const = default;
};

// By the rules that can be checked here. A text that keeps them is still unvalidated: the site has the last word.
InputValidation checkUsername(const std::string& username);
InputValidation checkPassword(const std::string& username, const std::string& password);
InputValidation withoutSite(InputValidation checked);  // it can't be asked now, and the issues say so

// The site is only asked about a text that keeps the rules that can be checked here. Fails when it does not answer.
Promise<InputValidation> validateUsername(const Networking& networking, std::string username, Birthday birthday);
Promise<InputValidation> validatePassword(const Networking& networking, std::string username, std::string password);

std::vector<UsernameIssue> locallyValidateUsername(const std::string& username);

}  // namespace app
