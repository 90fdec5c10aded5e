#include "base/Text.h"
#include "base/Utf8.h"
#include "common/account/AuthenticationStates.h"
#include "engine/Engine.h"
#include "site/Site.h"
#include "site/timeText.h"
#include "site/wardrobes.h"

// New accounts, and whether what is typed for one will do.
namespace site {

namespace {

constexpr const char* SENT_CODE = "123456";  // as if it had come by e-mail or phone

template <class Issue>
Json toJson(const std::vector<Issue>& issues) {
  Json::List names;
  for (const Issue issue : issues) names.push_back(toText(issue));
  return Json::record({{"issues", std::move(names)}});
}

bool isTaken(const std::string& name, const World& world) {
  return std::any_of(world.people.begin(), world.people.end(),
                     [&](const auto& person) { return lowered(person.second.name) == lowered(name); });
}

std::vector<UsernameIssue> issuesOfUsername(const std::string& name, const World& world) {
  using enum UsernameIssue;
  const auto isAllowed = [](char c) { return isLetterOrDigit(c) || c == '_' || c == ' '; };
  const auto digits = std::count_if(name.begin(), name.end(), isDigit);
  std::vector<UsernameIssue> issues;
  if (name.size() < 3 || name.size() > 20) issues.push_back(LengthTooShortOrTooLong);
  if (name.find(' ') != std::string::npos) issues.push_back(ContainsSpaces);
  if (!std::all_of(name.begin(), name.end(), isAllowed)) issues.push_back(ContainsInvalidCharacter);
  if (name.starts_with('_') || name.ends_with('_')) issues.push_back(BoundingUnderscore);
  if (std::count(name.begin(), name.end(), '_') > 1) issues.push_back(MultipleUnderscores);
  if (digits >= 7) issues.push_back(ContainsPII);  // a phone number
  if (isTaken(name, world)) issues.push_back(AlreadyInUse);
  return issues;
}

std::vector<PasswordIssue> issuesOfPassword(const std::string& password, const std::string& username) {
  using enum PasswordIssue;
  const std::set<char> letters(password.begin(), password.end());
  std::vector<PasswordIssue> issues;
  if (countCharacters(password) < 8) issues.push_back(Length);
  if (lowered(password) == lowered(username)) issues.push_back(UsernameMatch);
  if (letters.size() < 4 || lowered(password).starts_with("password")) issues.push_back(Simple);
  return issues;
}

std::string_view toSentence(UsernameIssue issue) {
  switch (issue) {
    case UsernameIssue::ContainsSpaces: return "Spaces are not allowed.";
    case UsernameIssue::ContainsInvalidCharacter: return "Only letters, numbers and _ are allowed.";
    case UsernameIssue::LengthTooShortOrTooLong: return "Usernames are 3 to 20 characters long.";
    case UsernameIssue::AlreadyInUse: return "This username is already in use.";
    case UsernameIssue::BoundingUnderscore: return "Usernames cannot start or end with _.";
    case UsernameIssue::MultipleUnderscores: return "Usernames have at most one _.";
    case UsernameIssue::ContainsPII: return "Usernames cannot hold private information.";
    case UsernameIssue::None:
    case UsernameIssue::Inappropriate: break;
  }
  return "This username is not appropriate.";
}
std::string_view toSentence(PasswordIssue issue) {
  switch (issue) {
    case PasswordIssue::UsernameMatch: return "Password and username must differ.";
    case PasswordIssue::Length: return "Passwords are at least 8 characters long.";
    case PasswordIssue::Simple: break;
  }
  return "Please choose a password that is harder to guess.";
}
template <class Issue>
std::string_view firstOf(const std::vector<Issue>& issues) {  // in words; "" for none
  return issues.empty() ? std::string_view() : toSentence(issues.front());
}

// "2012-3-5T12:00:00.000Z" to a number that orders days; none for what is no day.
std::optional<int> dayNumber(const std::string& text) {
  int numbers[3] = {};
  const std::string day = text.substr(0, text.find('T'));
  const std::vector<std::string_view> parts = split(day, "-");
  if (parts.size() != 3) return std::nullopt;
  for (std::size_t i = 0; i < 3; ++i) {
    numbers[i] = toNumber<int>(parts[i]).value_or(0);
  }
  const auto [year, month, dayOfMonth] = numbers;
  if (year < 1900 || month < 1 || month > 12 || dayOfMonth < 1 || dayOfMonth > 31) return std::nullopt;
  return year * 10000 + month * 100 + dayOfMonth;
}

std::string ageGroup(int years) { return years < 13 ? "under 13" : years < 18 ? "13-17" : "18+"; }

const std::vector<std::string> FOR_BEGINNERS = {"10462", "10463", "10464"};  // whole outfits
bool isForBeginners(const std::string& bundle) {
  return std::find(FOR_BEGINNERS.begin(), FOR_BEGINNERS.end(), bundle) != FOR_BEGINNERS.end();
}

// Makes the account and opens a session. The two versions of the service number their refusals differently.
template <class Codes>
Reply signUp(World& world, const Json& call, const char* birthdayField, const std::string& bundle) {
  const std::string name = call["username"].text().value_or("");
  const std::string password = call["password"].text().value_or("");
  const auto birthday = dayNumber(call[birthdayField].text().value_or(""));
  const int today = dayNumber(timeText(engine::current().now())).value_or(0);
  if (!birthday) return Reply::refused(Codes::InvalidBirthdate);
  if (isTaken(name, world)) return Reply::refused(Codes::UsernameAlreadyTaken);
  if (!issuesOfUsername(name, world).empty()) return Reply::refused(Codes::InvalidUsername);
  const std::vector<PasswordIssue> issues = issuesOfPassword(password, name);
  const auto has = [&](PasswordIssue issue) { return std::find(issues.begin(), issues.end(), issue) != issues.end(); };
  if (has(PasswordIssue::UsernameMatch)) return Reply::refused(Codes::UsernameAndPasswordTheSame);
  if (has(PasswordIssue::Length)) return Reply::refused(Codes::InvalidPassword);
  if (has(PasswordIssue::Simple)) return Reply::refused(Codes::PasswordTooSimple);

  const UserId id = world.nextId();
  world.people[id] = {.id = id,
                      .name = name,
                      .displayName = name,
                      .ageGroup = ageGroup((today - *birthday) / 10000),
                      .presence = {{0, Presence::Online}}};
  startWardrobe(world.people[id], bundle, world);
  world.accounts[id] = {.id = id, .password = password};
  world.userId = id;
  return Json::record({{"userId", asNumber(id)}});
}

const Service SIGN_UP = [](Site& site) {
  World& world = site.world;

  site.on("GET", "auth", "v2/usernames/validate",
          [&world](const Call& call) -> Reply { return toJson(issuesOfUsername(call["request.username"], world)); });
  site.on("POST", "auth", "v2/passwords/validate", [](const Call& call) -> Reply {
    const Json body = call.json();
    return toJson(issuesOfPassword(body["password"].text().value_or(""), body["username"].text().value_or("")));
  });

  // The console shows the service's own words.
  site.on("GET", "accountsettings", "v1/xbox/is-username-valid", [&world](const Call& call) -> Reply {
    const std::string_view issue = firstOf(issuesOfUsername(call["username"], world));
    return Json::record({{"isValid", issue.empty()}, {"errorMessage", issue}});
  });
  site.on("GET", "api", "signup/is-username-valid", [&world](const Call& call) -> Reply {
    const std::string_view issue = firstOf(issuesOfUsername(call["username"], world));
    return Json::record({{"IsValid", issue.empty()}, {"ErrorMessage", issue}});
  });
  site.on("POST", "api", "signup/is-password-valid", [](const Call& call) -> Reply {
    const Json body = call.json();
    const std::string_view issue =
        firstOf(issuesOfPassword(body["password"].text().value_or(""), body["username"].text().value_or("")));
    return Json::record({{"IsValid", issue.empty()}, {"ErrorMessage", issue}});
  });

  site.on("GET", "auth", "v3/signup/bundles", [&world](const Call&) -> Reply {
    Json::List data;
    for (const auto& [id, outfit] : world.outfits) {
      if (!isForBeginners(outfit.bundle)) continue;
      data.push_back(
          Json::record({{"bundleId", asNumber(outfit.bundle)}, {"userOutfitId", asNumber(id)}, {"name", outfit.name}}));
    }
    return dataOf(std::move(data));
  });
  site.on("POST", "auth", "v3/signup", [&world](const Call& call) -> Reply {
    const Json body = call.json();
    const std::string bundle = body["bundleId"].id().value_or("");
    if (!isForBeginners(bundle)) return Reply::refused(SignUpErrorCodes::BundleIdNotValid);
    return signUp<SignUpErrorCodes>(world, body, "birthdate", bundle);
  });
  site.on("POST", "auth", "v2/signup", [&world](const Call& call) -> Reply {
    return signUp<SignUpV2ErrorCodes>(world, call.json(), "birthday", FOR_BEGINNERS[0]);
  });

  // A code goes to a phone or an e-mail address; who has it gets a voucher.
  const auto challenges = std::make_shared<std::set<std::string>>();
  site.on("POST", "auth", "v2/verified-signup/challenge", [&world, challenges](const Call& call) -> Reply {
    const Json body = call.json();
    const std::string target = body["deliveryTarget"].text().value_or("");
    const bool isEmail = body["deliveryMethod"] == Json("Email");
    const bool isValid =
        isEmail ? target.find('@') != std::string::npos : std::count_if(target.begin(), target.end(), isDigit) >= 7;
    using namespace VerificationChallengeError;
    if (!isValid) return Reply::refused(isEmail ? InvalidEmail : InvalidPhoneNumber);
    for (const auto& [id, account] : world.accounts) {
      if (target == (isEmail ? account.email : account.phone))
        return Reply::refused(isEmail ? EmailInUse : PhoneNumberAlreadyLinked);
    }
    return Json::record({{"challenge", *challenges->insert("challenge-" + world.nextId()).first}});
  });
  site.on("POST", "auth", "v2/verified-signup/voucher", [challenges](const Call& call) -> Reply {
    const Json body = call.json();
    const std::string challenge = body["challenge"].text().value_or("");
    if (!challenges->contains(challenge) || body["code"] != Json(SENT_CODE))
      return Reply::refused(VerificationVoucherError::InvalidCode);
    return Json::record({{"voucher", "voucher-" + challenge}});
  });
};

}  // namespace

}  // namespace site
