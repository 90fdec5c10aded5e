#include "base/Text.h"
#include "common/account/AuthenticationStates.h"
#include "engine/Engine.h"
#include "site/Site.h"

// Sessions: opened by a log-in, with a second step where the account asks for one, ended by a log-out.
namespace site {

namespace {

constexpr const char* CODE = "123456";  // as if it had come by e-mail
constexpr int MOST_TRIES = 5;
constexpr double PAUSE = 60;  // in seconds, after too many tries

struct Gate {
  std::map<std::string, UserId> tickets;  // the second step's: whom they let in
  std::set<UserId> remembered;            // who needs no second step on this device
  std::map<std::string, int> tries;       // wrong ones, by what was typed
  double closedUntil = 0;
};

bool isNamed(const Person& person, const Account& account, const std::string& type, const std::string& value) {
  if (type == "Username") return lowered(person.name) == lowered(value);
  return value == (type == "Email" ? account.email : account.phone);
}

Json userOf(const Person& person) {
  return Json::record({{"user", Json::record({{"id", asNumber(person.id)}, {"name", person.name}})}});
}

Reply logIn(World& world, Gate& gate, const Json& call) {
  using enum LoginErrorCodes;
  const std::string type = call["ctype"].text().value_or("");
  const std::string value = call["cvalue"].text().value_or("");
  const std::string password = call["password"].text().value_or("");
  if (value.empty() || password.empty()) return Reply::refused(CValueAndPasswordRequired);
  if (type != "Username" && type != "Email" && type != "PhoneNumber") return Reply::refused(CTypeNotSupported);
  if (engine::current().now() < gate.closedUntil) return Reply::refused(TooManyAttempts);

  std::vector<UserId> ids;
  for (const auto& [id, account] : world.accounts) {
    if (isNamed(world.people.at(id), account, type, value)) ids.push_back(id);
  }
  if (ids.size() > 1) return Reply::refused(MoreThanOneUsername);
  if (ids.empty() || world.accounts[ids[0]].password != password) {
    if (++gate.tries[value] % MOST_TRIES == 0) gate.closedUntil = engine::current().now() + PAUSE;
    return Reply::refused(IncorrectCValueOrPassword);
  }
  gate.tries.erase(value);

  const Person& person = world.people.at(ids[0]);
  const Account& account = world.accounts[person.id];
  if (type == "Email" && !account.isVerified) return Reply::refused(AccountNotVerified);
  if (account.asks == "patience") return Reply::refused(AccountLocked);
  if (account.asks == "captcha" && call["captchaToken"].text().value_or("").empty()) return Reply::refused(Captcha);
  Json reply = userOf(person);
  if (account.asks == "twoStep" && !gate.remembered.contains(person.id)) {
    const std::string ticket = "ticket-" + world.nextId();
    gate.tickets[ticket] = person.id;
    reply.set("twoStepVerificationData", Json::record({{"mediaType", "Email"}, {"ticket", ticket}}));
    return reply;
  }
  world.userId = person.id;
  return reply;
}

const Service SIGN_IN = [](Site& site) {
  World& world = site.world;
  const auto gate = std::make_shared<Gate>();

  site.on("POST", "auth", "v1/login",
          [&world, gate](const Call& call) -> Reply { return logIn(world, *gate, call.json()); });
  site.on("POST", "auth", "v1/telvi/login", [&world](const Call&) -> Reply {  // another app vouches for its user
    world.userId = "1001";
    return userOf(world.user());
  });
  site.on("POST", "auth", "v1/logout", [&world](const Call&) -> Reply {
    world.user();
    world.userId.clear();
    return Json::record();
  });

  // Whom the ticket lets in, if it is the named one's.
  const auto holder = [&world, gate](const Json& call) {
    const auto ticket = gate->tickets.find(call["ticket"].text().value_or(""));
    const bool isRight =
        ticket != gate->tickets.end() && world.people.at(ticket->second).name == call["username"].text();
    return isRight ? ticket->second : UserId();
  };
  site.on("POST", "auth", "v1/twostepverification/resend", [holder](const Call& call) -> Reply {
    return holder(call.json()).empty() ? Reply::refused(TwoStepErrorCodes::InvalidTicket) : Json::record();
  });
  site.on("POST", "auth", "v1/twostepverification/verify", [&world, gate, holder](const Call& call) -> Reply {
    const Json body = call.json();
    const UserId id = holder(body);
    if (id.empty()) return Reply::refused(TwoStepErrorCodes::InvalidTicket);
    if (body["code"] != Json(CODE)) return Reply::refused(TwoStepErrorCodes::InvalidCode);
    gate->tickets.erase(*body["ticket"].text());
    if (body["rememberDevice"] == Json(true)) gate->remembered.insert(id);
    world.userId = id;
    return userOf(world.people.at(id));
  });

  site.on("GET", "auth", "v2/passwords/current-status", [&world](const Call&) -> Reply {
    world.user();
    return Json::record({{"valid", true}});
  });
};

}  // namespace

}  // namespace site
