#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "app/UniversalApp.h"
#include "engine/Engine.h"
#include "engine/Rig.h"
#include "engine/web/Web.h"
#include "site/Site.h"

namespace {

// The stand-in's services on a port of this machine. Whoever logs in gets a cookie, and is nobody without it.
class SiteOnAPort {
 public:
  SiteOnAPort() {
    site.world.userId.clear();
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    EXPECT_EQ(::bind(_listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    EXPECT_EQ(::listen(_listener, 64), 0);
    ::getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
  }
  SiteOnAPort(const SiteOnAPort&) = delete;
  SiteOnAPort& operator=(const SiteOnAPort&) = delete;
  ~SiteOnAPort() {
    for (const Open& open : _open) ::close(open.socket);
    ::close(_listener);
  }

  void serve() {
    for (int socket = -1; (socket = ::accept4(_listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;) {
      _open.push_back({socket, {}});
    }
    std::erase_if(_open, [this](Open& open) {
      char buffer[4096];
      ssize_t size = 0;
      while ((size = ::read(open.socket, buffer, sizeof buffer)) > 0)
        open.request.append(buffer, static_cast<std::size_t>(size));
      if (size != 0 && !isWhole(open.request)) return false;
      if (size != 0) answer(open.socket, open.request);
      ::close(open.socket);
      return true;
    });
  }

  site::Site site;
  int port = 0;

 private:
  struct Open {
    int socket;
    std::string request;  // as far as it has come
  };
  static std::string valueOf(const std::string& request, const std::string& header) {
    const std::size_t at = request.find("\r\n" + header + ": ");
    if (at == std::string::npos) return {};
    const std::size_t value = at + header.size() + 4;
    return request.substr(value, request.find("\r\n", value) - value);
  }
  static bool isWhole(const std::string& request) {
    const std::size_t end = request.find("\r\n\r\n");
    const std::size_t length = toNumber<std::size_t>(valueOf(request, "Content-Length")).value_or(0);
    return end != std::string::npos && request.size() >= end + 4 + length;
  }
  void answer(int socket, const std::string& request) {
    const std::size_t space = request.find(' ');
    const std::string path = request.substr(space + 1, request.find(' ', space + 1) - space - 1);
    const bool isKnown = !_user.empty() && valueOf(request, "Cookie") == "session=" + _user;
    site.world.userId = isKnown ? _user : "";
    const auto answer = site.answer({.method = request.substr(0, space),
                                     .url = "http://" + valueOf(request, "Host") + path,
                                     .body = request.substr(request.find("\r\n\r\n") + 4),
                                     .authenticated = true});
    if (!site.world.userId.empty()) _user = site.world.userId;
    const HttpReply reply = answer ? answer->reply : httpReply(404, "");
    const std::string body = answer && answer->body ? answer->body() : reply.Body;
    std::string text = reply.StatusMessage + "\r\nConnection: close\r\nContent-Length: " + std::to_string(body.size()) +
                       "\r\nSet-Cookie: session=" + _user + "; Domain=kivora.localhost; Path=/\r\n\r\n" + body;
    while (!text.empty()) {
      const ssize_t sent = ::send(socket, text.data(), text.size(), MSG_NOSIGNAL);
      if (sent < 0 && errno != EAGAIN) return;
      text.erase(0, static_cast<std::size_t>(std::max<ssize_t>(sent, 0)));
    }
  }

  int _listener = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  std::vector<Open> _open;
  UserId _user;
};

TEST(OwnServices, TakeSomebodyFromTheLogInToTheirHome) {
  SiteOnAPort server;
  Rig rig{{.hasNetwork = true}};
  rig.engine().web().setSiteAddress("http://www.kivora.localhost:" + std::to_string(server.port) + "/");
  const std::shared_ptr<void> program = app::start(rig.engine());
  const auto shows = [&](const std::string& path) {
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20);
    while (std::chrono::steady_clock::now() < end) {
      rig.step(0.01);
      server.serve();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
      for (const Rig::Shown& shown : rig.dump()) {
        if (shown.path.find(path) != std::string::npos) return true;
      }
    }
    return false;
  };
  ASSERT_TRUE(shows("LogIn"));
  rig.tap(rig.find("LogIn"));
  ASSERT_TRUE(shows("Form/LogIn"));
  rig.focus(rig.find("Name/Input"));
  rig.type(server.site.world.people.at("1001").name);
  rig.step();
  rig.focus(rig.find("Password/Input"));
  rig.type(server.site.world.accounts.at("1001").password);
  rig.step();
  rig.tap(rig.find("Form/LogIn"));
  EXPECT_TRUE(shows("MyRecent/Row/0/Item/Tile"));
  EXPECT_TRUE(shows("FriendSection/Row/0/Item"));
}

}  // namespace
