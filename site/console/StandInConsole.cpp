#include "site/console/StandInConsole.h"

namespace site {

namespace {

using Typing = engine::ConsoleBridge::Typing;

class Bridge final : public engine::ConsoleBridge {
 public:
  explicit Bridge(StandInConsole& console) : _console(console) {}

  Promise<int> pickAccount(int gamepad) override { return number("pickAccount", 0, std::to_string(gamepad)); }
  Promise<int> hasLinked() override {
    constexpr int UNLINKED = 2;
    return number("hasLinked", _console.account == StandInConsole::Account::New ? UNLINKED : 0);
  }
  Promise<engine::ConsoleLogIn> logIn() override {
    constexpr int NO_PASSWORD = 15, GUEST = 18;
    const auto account = _console.account;
    const int usual = account == StandInConsole::Account::WithoutPassword ? NO_PASSWORD
                      : account == StandInConsole::Account::Guest         ? GUEST
                                                                          : 0;
    const Person& person = _console.world.people.at(_console.world.userId);
    const int result = co_await number("logIn", usual);
    co_return engine::ConsoleLogIn{result, {person.id, person.name, person.membership, person.ageGroup == "under 13"}};
  }
  Promise<int> signUp(std::string name, std::string) override { return number("signUp", 0, name); }
  Promise<int> link(std::string name, std::string) override { return number("link", 0, name); }
  Promise<int> setCredentials(std::string name, std::string) override { return number("setCredentials", 0, name); }
  Promise<int> unlink() override { return number("unlink", 0); }
  Promise<bool> hasSeenCrossPlayWelcome() override { co_return co_await number("hasSeenCrossPlayWelcome", 1) != 0; }

  Promise<std::string> keyboard(Typing typing) override {
    note("keyboard", typing.title);
    _typing.reset();  // the wait of whoever had it ends here
    return Promise<std::string>::create([&](Resolver<std::string> end) {
      _typing = end;
      if (!_console.type) return;
      _console.type(typing).andThen([this, end](const std::string& text) {
        end.resolve(text);
        _typing.reset();
      });
    });
  }

  Promise<Done> showParty() override { return done("showParty"); }
  Promise<Done> showProfile(std::string id) override { return done("showProfile", id); }
  Promise<Done> showHelp() override { return done("showHelp"); }
  Promise<Done> showProduct(std::string id) override { return done("showProduct", id); }
  Promise<Done> openAddress(std::string address) override { return done("openAddress", address); }
  Promise<Done> saveSettings() override { return done("saveSettings"); }
  std::string version() const override { return "1.0.0.0"; }
  std::string siteInfo() const override { return ""; }
  bool isSandbox() const override { return false; }

  Promise<Done> beginGame(int type, std::string id) override {
    _console.world.play(id);
    return done("beginGame", std::to_string(type) + " " + id);
  }
  Json shared() const override { return _shared; }
  void setShared(Json record) override { _shared = std::move(record); }

  Promise<std::vector<engine::ConsoleProduct>> catalogue() override { co_return std::vector<engine::ConsoleProduct>{}; }
  Promise<int> buy(std::string product) override { return number("buy", 0, product); }

  Promise<Done> award(std::string name) override { return done("award", name); }
  Promise<bool> hasAward(std::string id) override { co_return co_await number("hasAward", 0, id) != 0; }
  void heroStat(const std::string& name, double) override { note("heroStat", name); }
  Promise<int> partyMembers() override { return number("partyMembers", 0); }
  Promise<std::pair<bool, std::string>> privilege(int which) override {
    co_return std::pair{co_await number("privilege", 1, std::to_string(which)) != 0, std::string("NoIssue")};
  }

 private:
  void note(const std::string& call, const std::string& with = {}) {
    _console.calls.push_back(with.empty() ? call : call + " " + with);
  }
  Promise<int> number(const std::string& call, int usual, const std::string& with = {}) {
    note(call, with);
    const auto told = _console.answers.find(call);
    if (told == _console.answers.end()) return Promise<int>::resolve(usual);
    if (const auto number = told->second.integer()) return Promise<int>::resolve(static_cast<int>(*number));
    return Promise<int>::reject(Failure("The console refuses " + call));
  }
  Promise<Done> done(const std::string& call, const std::string& with = {}) {
    co_await number(call, 0, with);
    co_return Done{};
  }

  StandInConsole& _console;
  std::optional<Resolver<std::string>> _typing;
  Json _shared;
};

class User final : public engine::PlatformUserService {
 public:
  explicit User(StandInConsole& console) : _console(console) {}
  Promise<int> registerUser(int) override { return Promise<int>::resolve(0); }
  std::string displayName() const override { return "Mira" + _console.world.userId; }
  std::string platformId() const override { return "2533" + _console.world.userId; }

 private:
  StandInConsole& _console;
};

}  // namespace

StandInConsole::StandInConsole(World& siteWorld, engine::Console& console) : world(siteWorld) {
  console.bridge = std::make_shared<Bridge>(*this);
  console.user = std::make_shared<User>(*this);
}

}  // namespace site
