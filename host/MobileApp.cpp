#include "host/MobileApp.h"

#include "app/UniversalApp.h"
#include "base/Json.h"
#include "common/events/NotificationType.h"
#include "common/events/StorageKeys.h"
#include "common/http/PlainRequest.h"
#include "common/http/Url.h"
#include "common/style/Colors.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/Input.h"
#include "engine/web/Web.h"
#include "host/watchSession.h"
#include "site/World.h"

namespace host {

namespace {

constexpr int IN_FRONT = 1000;  // of every layer of the app

struct HostScreen {
  std::string title, address;
  std::string picture = {};  // fills the screen
  std::string standsFor = "Here the device shows a page of its own.";
};

Json recordOf(const std::string& payload) {
  try {
    return Json::parse(payload);
  } catch (const JsonError&) {
    return Json();  // an address or an id
  }
}

std::optional<HostScreen> screenFor(NotificationType type, const std::string& payload) {
  const Json record = recordOf(payload);
  const std::string title = record["title"].text().value_or(""), address = record["url"].text().value_or("");
  switch (type) {
    case NotificationType::OPEN_CUSTOM_WEBVIEW:
    case NotificationType::OPEN_SETTINGS_WEBVIEW:
    case NotificationType::OPEN_YOUTUBE_VIDEO:
      return HostScreen{title, address, "", "Here the device shows this web page."};
    case NotificationType::VIEW_PROFILE: return HostScreen{"Profile", payload};
    case NotificationType::REPORT_ABUSE: return HostScreen{"Report", payload};
    case NotificationType::OPEN_PATRON_GUILD: return HostScreen{"Premium", ""};
    case NotificationType::PURCHASE_TOKKA: return HostScreen{"Buy Tokka", ""};
    case NotificationType::VIEW_NOTIFICATIONS: return HostScreen{"Notifications", ""};
    case NotificationType::VIEW_MY_FEED: return HostScreen{"My Feed", ""};
    case NotificationType::UNIVERSAL_FRIENDS: return HostScreen{"Add Friends", ""};
    case NotificationType::ACTION_LOG_IN: return HostScreen{"Log In", ""};
    case NotificationType::ACTION_LOG_OUT: return HostScreen{"Log Out", ""};
    case NotificationType::NATIVE_SHARE: return HostScreen{"Share", address};
    case NotificationType::VIEW_GAME_DETAILS: return HostScreen{"Game", payload};
    case NotificationType::LAUNCH_GAME: {
      const std::string place = record["placeId"].id().value_or("");
      return HostScreen{"", "", "kvrthumb://type=GameIcon&w=960&h=540&id=" + place, "Here the game runs."};
    }
    default: return std::nullopt;  // nothing that would be seen
  }
}

class MobileApp final : public Owner {
 public:
  MobileApp(Engine& engine, std::shared_ptr<void> (*start)(Engine&)) : _engine(engine) {
    listen(engine.host().native.broadcasted, [this](const engine::NativeHost::Broadcast& asked) {
      const auto type = static_cast<NotificationType>(asked.type);
      if (type == NotificationType::LAUNCH_CONVERSATION) return chatWith(asked.payload);
      if (const auto screen = screenFor(type, asked.payload)) open(*screen);
    });
    listen(engine.host().browser.sent, [this](const std::string& command) { browse(command); });
    engine.input().takesBack = [this] {
      const bool isOpen = static_cast<bool>(_screen);
      if (isOpen) leave();
      return isOpen;
    };
    _session = watchSession(engine, [&memory = engine.host().memory] {
      memory.set(std::string(toText(MemStorageKeys::NativeShellEvent)), "NETWORK_ERROR_401");
    });
    _app = start(engine);
  }
  ~MobileApp() {
    _engine.input().takesBack = nullptr;
    close();
  }

 private:
  void open(const HostScreen& screen) {
    close();
    _isWebView = false;
    const auto line = [](const std::string& text, double size, const Color& color, double y) {
      return create(Kind::TextLabel, {Text = text, TextSize = size, TextColor = color, TextEllipsis = true,
                                      Size = {WHOLE - 120, 24}, Position = {60, y}});
    };
    const Color ground = screen.picture.empty() ? Colors::White : Colors::Black;
    const ObjectRef note =
        create(Kind::TextLabel,
               {Text = screen.standsFor + "\nThe cross leads back to the app, and so does Escape.", TextSize = 16,
                TextColor = screen.picture.empty() ? Colors::Flint : Colors::White, TextWrap = true,
                BackgroundColor = Color(ground, 0.3), Size = {WHOLE, 80}, Padding = {24, 0}, At = HALF});
    const ObjectRef button =
        create(Kind::ImageButton, {Size = 44, Position = {8, 8}, BackgroundColor = Color(ground, 0.3)},
               {create(Kind::ImageLabel, {Image = "UniApp/icons/navigation/close", Size = 27, At = HALF,
                                          ImageColor = screen.picture.empty() ? Colors::Flint : Colors::White})});
    _closed = button->on(Activated, [this] { leave(); });
    _screen = create(
        Kind::ScreenLayer, {Name = "HostScreen", DisplayOrder = IN_FRONT, AboveBlur = true},
        {create(Kind::ImageLabel, {Position = -200.0, Size = WHOLE + 400, Active = true, BackgroundColor = ground,
                                   Image = screen.picture, ScaleType = PictureFit::Crop}),
         line(screen.title, 20, Colors::Flint, 18), line(screen.address, 14, Colors::Smoke, 64), button,
         screen.standsFor.empty() ? ObjectRef() : note});
    _screen->setParent(&_engine.root());
  }
  // The chat lives in the app itself.
  void chatWith(const std::string& userId) {
    later([this, userId] {
      const auto& event = _engine.host().native.event;
      event.fire("Navigations", "Destination", R"({"appName":"Chat"})");
      event.fire("AppShellNotifications", "StartConversationWithUserId", userId);
    });
  }
  // The web view. It is asked for two pages: the captcha, which any person passes, and the messaging app's log-in.
  void browse(const std::string& command) {
    if (command == "close") return close();
    if (command == "copyCookie") return later([this] { _engine.host().browser.cookieCopied.fire(); });
    const auto page = recordOf(command)["command"].text();
    if (page == "openTelviLogin") ask("Telvi", "Continue as Mira", [this] { run(signIn()); });
    if (page != "open") return;
    ask("Captcha", "I am a person", [this] {
      say(R"("feature":"CaptchaSuccess","captchaData":{"captchaToken":"token","captchaProvider":"stand-in"})");
    });
    later([this] { say(R"("feature":"CaptchaShown")"); });
  }
  void ask(const std::string& title, const std::string& answer, std::function<void()> given) {
    open({title, "", "", ""});
    _isWebView = true;
    const ObjectRef button = create(Kind::TextButton, {Text = answer, TextSize = 18, TextColor = Colors::White,
                                                       BackgroundColor = Colors::Flint, Size = {200, 48}, At = HALF});
    _answered = button->on(Activated, std::move(given));
    button->setParent(&*_screen);
  }
  Promise<Done> signIn() {
    const ObjectRef window = _screen;
    co_await httpRequest(Url().AUTH_URL + "v1/telvi/login", "POST", Json::record());
    if (window) say(R"("feature":"login")");
    co_return Done{};
  }
  void say(const std::string& params) {
    _engine.host().browser.message.fire(
        R"({"moduleID":"Navigation","functionName":"navigateToFeature","params":{"params":{)" + params + "}}}",
        _engine.web().siteAddress());
  }
  void close() {
    if (_screen) _screen->destroy();
  }
  void leave() {
    close();
    if (std::exchange(_isWebView, false)) _engine.host().browser.closed.fire();
    _engine.host().native.event.fire("AppInput", "Focused", "{}");
  }

  Engine& _engine;
  ObjectRef _screen;
  bool _isWebView = false;
  Connection _closed, _answered;
  std::shared_ptr<void> _session, _app;
};

}  // namespace

std::shared_ptr<void> startMobileApp(Engine& engine) { return std::make_shared<MobileApp>(engine, app::start); }
std::shared_ptr<void> startChat(Engine& engine) { return std::make_shared<MobileApp>(engine, app::startChat); }

Connection followGames(Engine& engine, site::World& world) {
  return engine.host().native.broadcasted.connect([&world](const engine::NativeHost::Broadcast& told) {
    if (static_cast<NotificationType>(told.type) == NotificationType::LAUNCH_GAME)
      world.play(recordOf(told.payload)["placeId"].id().value_or(""));
  });
}

}  // namespace host
