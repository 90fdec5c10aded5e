#include "site/console/StandInConsole.h"

#include "base/Named.h"
#include "common/account/AuthenticationStates.h"
#include "common/http/Url.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Tasks.h"

namespace site {

namespace {

using Typing = engine::ConsoleBridge::Typing;
using Window = StandInConsole::Window;

enum Result {
  FAILED = -1,
  OK = 0,
  UNLINKED = 2,
  FLOODED = 8,
  WRONG_PASSWORD = 14,
  NO_PASSWORD = 15,
  NAME_TAKEN = 16,
  WRONG_NAME_OR_PASSWORD = 17,
  GUEST = 18
};

const std::vector<engine::ConsoleProduct> PRODUCTS = {
    {"tokka-400", "400 Tokka", "4.99", "$4.99"},        {"tokka-800", "800 Tokka", "9.99", "$9.99"},
    {"tokka-1700", "1,700 Tokka", "19.99", "$19.99"},   {"tokka-4500", "4,500 Tokka", "49.99", "$49.99"},
    {"tokka-10000", "10,000 Tokka", "99.99", "$99.99"}, {"tokka-22500", "22,500 Tokka", "199.99", "$199.99"}};

int amountOf(const engine::ConsoleProduct& product) {
  std::string digits = product.name;
  std::erase_if(digits, [](char c) { return !isDigit(c); });
  return std::stoi(digits);
}

std::string platformId(const UserId& userId) { return "2533" + userId; }

constexpr int WANTED = 6;  // the reason of a sign-out: the person's own wish

}  // namespace

class StandInConsole::Bridge final : public engine::ConsoleBridge {
 public:
  explicit Bridge(StandInConsole& console) : _console(console) {}

  Promise<int> pickAccount(int gamepad) override {
    const Json picked =
        co_await ask("pickAccount", 0, std::to_string(gamepad),
                     Window{.title = "Who Is Playing?", .buttons = {"Mira", "Mira, New to Kivora", "A Guest"}});
    const auto number = picked.integer();
    if (_console.show && number) {
      using enum ConsoleAccount;
      const ConsoleAccount account = std::array{Linked, New, Guest}.at(static_cast<std::size_t>(*number) % 3);
      const bool isOther = std::exchange(_console.account, account) != account;
      if (isOther && _console._isSignedIn) engine::later([this] { _console.signOut(WANTED); });
    }
    constexpr int NOBODY = 1;
    co_return number ? (_console.show ? OK : static_cast<int>(*number)) : NOBODY;
  }
  Promise<int> hasLinked() override {
    return number("hasLinked", _console.account == ConsoleAccount::New ? UNLINKED : OK);
  }
  Promise<engine::ConsoleLogIn> logInRecord() override {
    const int result = co_await logInResult("logInRecord");
    const Person& person = _console._site.world.people.at(_console._userId);
    co_return engine::ConsoleLogIn{result, {person.id, person.name, person.membership, person.ageGroup == "under 13"}};
  }
  Promise<int> logIn() override {
    const int result = co_await logInResult("logIn");
    const Person& person = _console._site.world.people.at(_console._userId);
    if (result == OK) {
      engine::current().host().players.local.set(
          engine::LocalPlayer{person.id, person.name, person.membership, person.ageGroup == "under 13"});
    }
    co_return result;
  }

  Promise<int> signUp(std::string name, std::string password) override {
    const int told = co_await number("signUp", OK, name);
    if (told != OK) co_return told;
    const auto refusal = post("v2/signup", {{"username", name}, {"password", password}, {"birthday", "2005-3-5"}});
    if (!refusal) co_return taken();
    co_return *refusal == static_cast<int>(SignUpV2ErrorCodes::UsernameAlreadyTaken) ? NAME_TAKEN : WRONG_PASSWORD;
  }
  Promise<int> link(std::string name, std::string password) override {
    const int told = co_await number("link", OK, name);
    if (told != OK) co_return told;
    const auto refusal = post("v1/login", {{"ctype", "Username"}, {"cvalue", name}, {"password", password}});
    if (!refusal) co_return taken();
    co_return *refusal == static_cast<int>(LoginErrorCodes::TooManyAttempts) ? FLOODED : WRONG_NAME_OR_PASSWORD;
  }
  Promise<int> setCredentials(std::string name, std::string password) override {
    const int told = co_await number("setCredentials", OK, name);
    if (told != OK) co_return told;
    _console._site.world.people.at(_console._userId).name = name;
    _console._site.world.accounts[_console._userId] = {.id = _console._userId, .password = password};
    _console.account = ConsoleAccount::Linked;
    co_return OK;
  }
  Promise<int> unlink() override {
    constexpr int UNLINKED_BY_USER = 3;
    const int told = co_await number("unlink", OK);
    if (told != OK) co_return told;
    _console.account = ConsoleAccount::New;
    engine::later([this] { _console.signOut(UNLINKED_BY_USER); });
    co_return OK;
  }
  Promise<bool> hasSeenCrossPlayWelcome() override {
    const Json told = co_await ask("hasSeenCrossPlayWelcome", true);
    co_return told.boolean().value_or(true);
  }

  Promise<std::string> keyboard(Typing typing) override {
    // The wait of whoever had it ends here.
    _typing.reset();
    const Promise<std::string> typed = Promise<std::string>::create([&](Resolver<std::string> end) { _typing = end; });
    _console.run(type(std::move(typing), ++_keyboards));
    return typed;
  }

  Promise<Done> showParty() override { return window("showParty", "", {.title = "Party", .text = "You are alone."}); }
  Promise<Done> showProfile(std::string id) override {
    for (const engine::PlatformFriend& one : _console.friends())
      if (one.xuid == id) return window("showProfile", id, {.title = one.gamertag, .text = one.xboxStatus});
    return window("showProfile", id, {.title = "Profile"});
  }
  Promise<Done> showHelp() override { return window("showHelp", "", {.title = "Help"}); }
  Promise<Done> showProduct(std::string id) override {
    return window("showProduct", id, {.title = "Store", .text = id});
  }
  Promise<Done> openAddress(std::string address) override {
    return window("openAddress", address, {.title = "Settings", .text = address});
  }
  Promise<Done> saveSettings() override { return done("saveSettings"); }
  Promise<std::string> siteInfo() override {
    const Json told = co_await ask("siteInfo", "");
    co_return told.text().value_or("");
  }
  std::string version() const override { return "2.4.10.3"; }
  bool isSandbox() const override { return false; }

  Promise<Done> beginGame(int type, std::string id) override {
    const Json told = co_await ask("beginGame", OK, std::to_string(type) + " " + id);
    _console.run(play(static_cast<int>(told.integer().value_or(FAILED)), placeOf(type, id)));
    co_return Done{};
  }
  Json shared() const override { return _shared; }
  void setShared(Json record) override { _shared = std::move(record); }

  Promise<std::vector<engine::ConsoleProduct>> catalogue() override {
    co_await ask("catalogue", OK);
    co_return PRODUCTS;
  }
  Promise<int> buy(std::string id) override {
    constexpr int CANCELLED = 1;
    const auto product = std::ranges::find(PRODUCTS, id, &engine::ConsoleProduct::id);
    if (product == PRODUCTS.end()) throw Failure("The store has no " + id);
    const Json told = co_await ask(
        "buy", OK, id, Window{.title = product->name, .text = product->shownPrice, .buttons = {"Buy", "Cancel"}});
    const int result = static_cast<int>(told.integer().value_or(CANCELLED));
    if (result == OK) _console.run(credit(amountOf(*product)));
    co_return result;
  }

  Promise<Done> award(std::string name) override { return done("award", name); }
  Promise<bool> hasAward(std::string id) override {
    const Json told = co_await ask("hasAward", id == "3" && _console._hadPlayed, id);
    co_return told.boolean().value_or(false);
  }
  Promise<Done> heroStat(std::string name, std::optional<double> value) override {
    return done("heroStat", value ? name + " " + numberText(*value) : name);
  }
  Promise<std::vector<std::string>> partyMembers() override { return list("partyMembers"); }
  Promise<std::vector<std::string>> playersHere() override { return list("playersHere"); }
  Promise<engine::ConsolePrivilege> privilege(int which) override {
    const Json told = co_await ask("privilege", "NoIssue", std::to_string(which));
    const std::string status = told.text().value_or("NoIssue");
    const char* const key = status == "NoIssue"            ? "PrivilegeAllowedWord"
                            : status == "Banned"           ? "BannedWord"
                            : status == "PurchaseRequired" ? "PrivilegePurchaseRequiredWord"
                                                           : "PrivilegeRestrictedWord";
    co_return engine::ConsolePrivilege{status == "NoIssue", key, status};
  }

 private:
  Promise<Json> ask(std::string call, Json usual, std::string with = {}, std::optional<Window> window = {}) {
    _console.calls.push_back(with.empty() ? call : call + " " + with);
    const bool isTyped = _console.show && window && window->typing;  // at once: the first letters would be lost
    if (_console.delay > 0 && !isTyped) co_await wait(_console.delay);
    const auto told = _console.answers.find(call);
    if (told != _console.answers.end()) {
      if (told->second.isNull()) throw Failure("The console refuses " + call);
      co_return told->second;
    }
    if (window && _console.show) co_return co_await _console.show(std::move(*window));
    co_return usual;
  }
  // Of the user's account: once they have left, nothing happens to it any more.
  Promise<int> number(std::string call, int usual, std::string with = {}) {
    const int user = _console._signOuts;
    const Json told = co_await ask(std::move(call), usual, std::move(with));
    if (user != _console._signOuts) throw Failure("Whoever asked the console has left");
    co_return static_cast<int>(told.integer().value_or(FAILED));
  }
  Promise<Done> done(std::string call, std::string with = {}) {
    co_await ask(std::move(call), OK, std::move(with));
    co_return Done{};
  }
  Promise<Done> window(std::string call, std::string with, Window content) {
    content.buttons = {"Close"};
    co_await ask(std::move(call), OK, std::move(with), std::move(content));
    co_return Done{};
  }
  Promise<std::vector<std::string>> list(std::string call) {
    const Json told = co_await ask(std::move(call), Json::List());
    std::vector<std::string> ids;
    for (const Json& item : told.items()) ids.push_back(item.id().value_or(""));
    co_return ids;
  }

  Promise<int> logInResult(std::string call) {
    const int usual = _console.account == ConsoleAccount::WithoutPassword ? NO_PASSWORD
                      : _console.account == ConsoleAccount::Guest         ? GUEST
                                                                          : OK;
    const int result = co_await number(std::move(call), usual);
    if (result == OK) _console.signIn();
    co_return result;
  }
  // The site's own service decides: the number of its refusal, or nothing.
  std::optional<int> post(const std::string& path, Json::Record body) {
    const auto answer = _console._site.answer({.method = "POST",
                                               .url = Url().AUTH_URL + path,
                                               .body = Json::record(std::move(body)).dump(),
                                               .authenticated = true});
    if (answer && answer->reply.StatusCode == 200) return std::nullopt;
    const Json reply = answer ? Json::parse(answer->reply.Body) : Json();
    const Json::List& errors = reply["errors"].items();
    return errors.empty() ? FAILED : static_cast<int>(errors.front()["code"].integer().value_or(FAILED));
  }
  int taken() {  // the account is the console user's now
    const UserId& userId = _console._site.world.userId;
    if (userId.empty()) return FAILED;  // the site asks for a second step, which a console doesn't have
    _console._userId = userId;
    _console.account = ConsoleAccount::Linked;
    return OK;
  }

  Promise<Done> type(Typing typing, int keyboard) {
    const Json before = typing.text;
    const Json typed = co_await ask("keyboard", before, typing.title, Window{.typing = typing});
    if (keyboard != _keyboards || !_typing) co_return Done{};
    std::exchange(_typing, std::nullopt)->resolve(typed.text().value_or(*before.text()));
    co_return Done{};
  }

  PlaceId placeOf(int joinType, const std::string& id) const {
    constexpr int FOLLOW = 2;
    const World& world = _console._site.world;
    if (joinType != FOLLOW || !world.people.contains(id)) return id;
    const auto game = world.games.find(world.whereabouts(world.people.at(id)).gameId);
    return game == world.games.end() ? PlaceId() : game->second.placeId;
  }
  Promise<Done> play(int result, PlaceId placeId) {
    const Game* const game = _console._site.world.gameAt(placeId);
    if (result == OK) {
      _console._site.world.play(placeId);
      viewChanged.fire(1);
    }
    gameJoined.fire(result, placeId);
    if (result != OK || !_console.show) co_return Done{};
    co_await _console.show({.title = game ? game->name : "A Game",
                            .buttons = {"Leave the Game"},
                            .picture = "kvrthumb://type=GameIcon&w=960&h=540&id=" + placeId});
    viewChanged.fire(0);
    co_return Done{};
  }
  Promise<Done> credit(int amount) {  // late, as consoles do
    constexpr double LATE = 3;
    Person& buyer = _console._site.world.people.at(_console._userId);
    co_await wait(LATE);
    buyer.tokka += amount;
    consumed.fire(3, {{"Tokka", ""}});
    co_return Done{};
  }

  StandInConsole& _console;
  std::optional<Resolver<std::string>> _typing;
  int _keyboards = 0;
  Json _shared = Json::record();
};

class StandInConsole::User final : public engine::PlatformUserService {
 public:
  explicit User(StandInConsole& console) : _console(console) {}
  Promise<int> registerUser(int gamepad) override {
    _console.calls.push_back("registerUser " + std::to_string(gamepad));
    const auto told = _console.answers.find("registerUser");
    if (told == _console.answers.end()) return Promise<int>::resolve(OK);
    const auto result = told->second.integer();
    if (!result) return Promise<int>::reject(Failure("The console refuses registerUser"));
    return Promise<int>::resolve(static_cast<int>(*result));
  }
  std::string displayName() const override {
    return _console.account == ConsoleAccount::Guest ? "Guest"
                                                     : _console._site.world.people.at(_console._playerId).displayName;
  }
  std::string platformId() const override { return site::platformId(_console._playerId); }
  void leave() override {
    _console.calls.push_back("leave");
    engine::later([this] { _console.signOut(WANTED); });
  }

 private:
  StandInConsole& _console;
};

class StandInConsole::Friends final : public engine::PlatformFriendService {
 public:
  explicit Friends(StandInConsole& console) : _console(console) {}
  Promise<std::vector<engine::PlatformFriend>> friends() override {
    return Promise<std::vector<engine::PlatformFriend>>::resolve(_console.friends());
  }

 private:
  StandInConsole& _console;
};

StandInConsole::StandInConsole(Site& site, engine::Console& console)
    : _site(site),
      _playerId(std::exchange(site.world.userId, UserId())),
      _userId(_playerId),
      _bridge(std::make_shared<Bridge>(*this)),
      _user(std::make_shared<User>(*this)),
      _friends(std::make_shared<Friends>(*this)) {
  console = {_bridge, _user, _friends};
}

std::vector<engine::PlatformFriend> StandInConsole::friends() const {
  std::vector<engine::PlatformFriend> all;
  for (const UserId& id : _site.world.people.at(_userId).friends) {
    const Person& person = _site.world.people.at(id);
    const Whereabouts& now = _site.world.whereabouts(person);
    const auto game = _site.world.games.find(now.gameId);
    const bool isPlaying = now.presence == Presence::InGame && game != _site.world.games.end();
    const bool isOnline = now.presence != Presence::Offline;
    all.push_back({.xuid = platformId(id),
                   .gamertag = person.displayName,
                   .xboxStatus = isOnline ? "Online" : "Offline",
                   .kivorauid = id,
                   .kivoraName = person.name,
                   .kivoraStatus = isPlaying  ? "InGame"
                                   : isOnline ? "Online"
                                              : "Offline",
                   .placeId = isPlaying ? std::string(game->second.placeId) : "",
                   .lastLocation = isPlaying ? game->second.name : ""});
  }
  return all;
}

void StandInConsole::signIn() {
  constexpr std::size_t ENOUGH = 5;  // for the award "3"
  _hadPlayed = _site.world.people.at(_userId).played.size() >= ENOUGH;
  _isSignedIn = true;
  _site.world.userId = _userId;
}

void StandInConsole::signOut(int reason) {
  constexpr double GRACE = 3;  // in which the program sends what is still to be saved
  _isSignedIn = false;
  const int turn = ++_signOuts;
  _user->signedOut.fire(reason);
  after(GRACE, [this, turn] {
    if (!_isSignedIn && turn == _signOuts) _site.world.userId.clear();
  });
}

void StandInConsole::set(std::string_view name, const Json& to) {
  constexpr std::string_view ANSWER = "answer.";
  if (name.starts_with(ANSWER)) {
    answers[std::string(name.substr(ANSWER.size()))] = to;
  } else if (const auto number = to.number(); name == "delay" && number && *number >= 0) {
    delay = *number;
  } else if (const auto kind = fromText<ConsoleAccount>(to.text().value_or("")); name == "account" && kind) {
    account = *kind;
  } else {
    throw Failure(
        "Of the console, \"console.account\" can be set to Linked, New, WithoutPassword or Guest, \"console.delay\" to "
        "seconds, and \"console.answer.CALL\" to what it answers, null for a failure");
  }
}

void StandInConsole::fire(std::string_view signal, const Json::List& arguments) {
  const auto argument = [&arguments](std::size_t place) -> const Json& {
    static const Json NONE;
    return place < arguments.size() ? arguments[place] : NONE;
  };
  const auto number = [&argument] {
    const auto found = argument(0).integer();
    if (!found) throw Failure("This signal begins with a whole number");
    return static_cast<int>(*found);
  };
  const std::map<std::string, std::function<std::function<void()>()>, std::less<>> signals = {
      {"signedOut", [&] { return [this, reason = number()] { signOut(reason); }; }},
      {"viewChanged", [&] { return [this, view = number()] { _bridge->viewChanged.fire(view); }; }},
      {"gameJoined",
       [&] {
         return [this, result = number(), place = argument(1).id().value_or("")] {
           _bridge->gameJoined.fire(result, place);
         };
       }},
      {"consumed",
       [&] {
         std::vector<engine::ConsumedItem> items;
         for (const Json& item : argument(1).items())
           items.push_back({item["Type"].text().value_or(""), item["Kivora_AssetId"].id().value_or("")});
         return [this, result = number(), items] { _bridge->consumed.fire(result, items); };
       }},
      {"gamepadRemoved", [&] { return [this] { _user->gamepadRemoved.fire(); }; }},
      {"gamepadAdded", [&] { return [this] { _user->gamepadAdded.fire(); }; }},
      {"friendsChanged", [&] { return [this] { _friends->changed.fire(friends()); }; }},
      {"partyChanged", [&] { return [this] { _bridge->partyChanged.fire(); }; }},
      {"suspended", [&] { return [this] { _bridge->suspended.fire(); }; }},
      {"unconstrained", [&] { return [this] { _bridge->unconstrained.fire(); }; }},
  };
  engine::current().arrive(findNamed(signals, "signal of the console", signal)());
}

}  // namespace site
