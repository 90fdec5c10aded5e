#include "app/sign_up/validators.h"

#include <algorithm>

#include "base/Text.h"
#include "base/Utf8.h"

namespace app {

namespace {

template <class Issue>
struct Rule {
  Issue issue;
  const char* textKey;
  bool isListed;  // also while it is kept
  bool isForSite = false;
};

constexpr Rule<UsernameIssue> USERNAME_RULES[] = {
    {UsernameIssue::LengthTooShortOrTooLong, "Authentication.SignUp.Response.UsernameLength1", true},
    {UsernameIssue::ContainsInvalidCharacter, "Authentication.SignUp.Response.UsernameCharacters2", true},
    {UsernameIssue::ContainsSpaces, "Authentication.SignUp.Response.UsernameSpaces3", false},
    {UsernameIssue::MultipleUnderscores, "Authentication.SignUp.Response.UsernameUnderscoreCount4", false},
    {UsernameIssue::BoundingUnderscore, "Authentication.SignUp.Response.UsernameUnderscorePlace5", false},
    {UsernameIssue::AlreadyInUse, "Authentication.SignUp.Response.UsernameInUse6", true, true},
    {UsernameIssue::ContainsPII, "Authentication.SignUp.Response.UsernamePersonalInfo7", false},
    {UsernameIssue::Inappropriate, "Authentication.SignUp.Response.BadUsername", false}};
constexpr Rule<PasswordIssue> PASSWORD_RULES[] = {
    {PasswordIssue::Length, "Authentication.SignUp.Response.PasswordWrongShort", true},
    {PasswordIssue::Simple, "Authentication.SignUp.Response.PasswordComplexity", true, true},
    {PasswordIssue::UsernameMatch, "Authentication.SignUp.Response.PasswordMatchesUsername", true}};

template <class Rules, class Issues>
InputValidation resultOf(std::string input, const Rules& rules, const Issues& issues) {
  using enum IssueCondition;
  InputValidation result{.input = std::move(input)};
  result.validity = result.input.empty() ? InputValidity::Unvalidated
                    : issues.empty()     ? InputValidity::Valid
                                         : InputValidity::Invalid;
  for (const auto& rule : rules) {
    const bool isBroken = std::ranges::find(issues, rule.issue) != issues.end();
    result.issues.push_back({rule.textKey, isBroken ? Problematic : rule.isListed ? Resolved : Hidden, rule.isForSite});
  }
  return result;
}

InputValidation untilAsked(InputValidation result) {
  if (result.validity == InputValidity::Valid) result.validity = InputValidity::Unvalidated;
  return result;
}

template <class Issue>
std::vector<Issue> issuesOf(const std::vector<std::string>& names,
                            Issue other) {  // one that this version does not know
  std::vector<Issue> issues;
  for (const std::string& name : names) issues.push_back(fromText<Issue>(name).value_or(other));
  return issues;
}

}  // namespace

std::vector<UsernameIssue> locallyValidateUsername(const std::string& username) {
  constexpr std::size_t SHORTEST = 3, LONGEST = 20;
  const auto isAllowed = [](char c) { return isLetterOrDigit(c) || c == '_'; };
  std::vector<UsernameIssue> issues;
  if (username.size() < SHORTEST || username.size() > LONGEST) issues.push_back(UsernameIssue::LengthTooShortOrTooLong);
  if (username.starts_with('_') || username.ends_with('_')) issues.push_back(UsernameIssue::BoundingUnderscore);
  if (std::ranges::count(username, '_') > 1) issues.push_back(UsernameIssue::MultipleUnderscores);
  if (!std::ranges::all_of(username, isAllowed)) issues.push_back(UsernameIssue::ContainsInvalidCharacter);
  return issues;
}

InputValidation checkUsername(const std::string& username) {
  return untilAsked(resultOf(username, USERNAME_RULES, locallyValidateUsername(username)));
}

InputValidation checkPassword(const std::string& username, const std::string& password) {
  constexpr std::size_t SHORTEST = 8;
  std::vector<PasswordIssue> issues;
  if (countCharacters(password) < SHORTEST) issues.push_back(PasswordIssue::Length);
  if (!password.empty() && lowered(password) == lowered(username)) issues.push_back(PasswordIssue::UsernameMatch);
  return untilAsked(resultOf(password, PASSWORD_RULES, issues));
}

InputValidation withoutSite(InputValidation checked) {
  for (InputIssue& issue : checked.issues) {
    if (issue.isForSite) issue.condition = IssueCondition::Hidden;
  }
  checked.issues.push_back({"Authentication.SignUp.Response.NotCheckedYet", IssueCondition::Problematic});
  return checked;
}

Promise<InputValidation> validateUsername(const Networking& networking, std::string username, Birthday birthday) {
  InputValidation checked = checkUsername(username);
  if (username.empty() || checked.validity == InputValidity::Invalid) co_return checked;
  const auto names =
      co_await requests::GetUsernameValid(networking, username, birthday, UsernameValidationContext::Signup);
  std::vector<UsernameIssue> issues = issuesOf(names, UsernameIssue::Inappropriate);
  std::erase(issues, UsernameIssue::None);  // the site may name this where nothing is wrong
  co_return resultOf(std::move(username), USERNAME_RULES, issues);
}

Promise<InputValidation> validatePassword(const Networking& networking, std::string username, std::string password) {
  InputValidation checked = checkPassword(username, password);
  if (password.empty() || checked.validity == InputValidity::Invalid) co_return checked;
  const auto names = co_await requests::GetPasswordValid(networking, std::move(username), password);
  co_return resultOf(std::move(password), PASSWORD_RULES, issuesOf(names, PasswordIssue::Simple));
}

}  // namespace app
