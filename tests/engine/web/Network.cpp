#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <thread>

#include "engine/Rig.h"
#include "engine/painting/Painter.h"

namespace {

using Clock = std::chrono::steady_clock;

// A server on the loopback that talks to many at once: each reply goes out piece by piece, one every tenth of a second.
class PiecemealServer {
 public:
  PiecemealServer() {
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    EXPECT_EQ(::bind(_listener, reinterpret_cast<sockaddr*>(&address), size), 0);
    EXPECT_EQ(::listen(_listener, 64), 0);
    ::getsockname(_listener, reinterpret_cast<sockaddr*>(&address), &size);
    _port = ntohs(address.sin_port);
  }
  PiecemealServer(const PiecemealServer&) = delete;
  PiecemealServer& operator=(const PiecemealServer&) = delete;
  ~PiecemealServer() {
    for (const Talk& talk : _talks) ::close(talk.socket);
    ::close(_listener);
  }

  std::string address() const { return "127.0.0.1:" + std::to_string(_port); }
  std::vector<std::string> pieces;
  std::vector<std::string> requests;  // their first lines
  std::size_t most = 0;               // connections at once

  void serve() {
    for (int socket = -1; (socket = ::accept4(_listener, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC)) >= 0;) {
      _talks.push_back({socket});
    }
    most = std::max(most, _talks.size());
    std::erase_if(_talks, [this](Talk& talk) { return isOver(talk); });
  }

 private:
  struct Talk {
    int socket;
    std::string request = {};
    std::size_t sent = 0;
    Clock::time_point last = {};
  };
  bool isOver(Talk& talk) {
    char buffer[4096];
    const ssize_t size = ::read(talk.socket, buffer, sizeof buffer);
    if (size > 0) talk.request.append(buffer, static_cast<std::size_t>(size));
    const bool isAsked = talk.request.ends_with("\r\n\r\n");
    if (isAsked && talk.sent == 0) requests.push_back(talk.request.substr(0, talk.request.find(" HTTP")));
    if (isAsked && Clock::now() - talk.last > std::chrono::milliseconds(100)) {
      const std::string& piece = pieces[talk.sent++];
      EXPECT_EQ(::send(talk.socket, piece.data(), piece.size(), MSG_NOSIGNAL), static_cast<ssize_t>(piece.size()));
      talk.last = Clock::now();
    }
    if (size != 0 && talk.sent < pieces.size()) return false;
    ::close(talk.socket);
    return true;
  }

  int _listener = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  int _port = 0;
  std::vector<Talk> _talks;
};

class NetworkTest : public testing::Test {
 protected:
  NetworkTest() { rig.engine().web().setHosts({{"pictures.example:80", server.address()}}); }

  HttpRequest ask(const std::string& path, HttpOptions options = {}) {
    options.Url = "http://pictures.example/" + path;
    HttpRequest request = rig.engine().web().request(std::move(options));
    request.start([this](bool, const HttpReply& reply) { replies.push_back(reply); });
    return request;
  }
  void waitFor(std::size_t count) {
    const auto end = Clock::now() + std::chrono::seconds(20);
    while (replies.size() < count && Clock::now() < end) {
      rig.step(0.001);
      server.serve();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    ASSERT_EQ(replies.size(), count);
  }

  PiecemealServer server;
  Rig rig{{.hasNetwork = true}};
  std::vector<HttpReply> replies;
};

TEST_F(NetworkTest, FewGoAtATimeAndNeitherWaitingNorSlownessTimesOut) {
  server.pieces = {
      "HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n", "a", "b", "c", "d", "e", "f", "g", "h", "i", "j", "k"};
  for (int i = 0; i < 8; ++i) ask(std::to_string(i), {.Timeout = 1000});
  ask("given-up").cancel();
  waitFor(9);
  EXPECT_EQ(replies[0].HttpError, HttpProblem::Aborted);
  for (std::size_t i = 1; i < replies.size(); ++i) EXPECT_EQ(replies[i].Body, "abcdefghijk");
  EXPECT_EQ(server.most, 6u);
  EXPECT_EQ(server.requests.size(), 8u);
  EXPECT_GT(replies.back().Statistics.queue, 1);
}

TEST_F(NetworkTest, PicturesThatAreSeenComeFirst) {
  server.pieces = {"HTTP/1.1 404 Not Found\r\nConnection: close\r\n\r\n"};
  std::vector<ObjectRef> pictures;
  for (int i = 0; i < 20; ++i) {
    pictures.push_back(
        create(Kind::ImageLabel, {Position = Length2(0, 0, i < 18 ? 2 : 0, 0), Size = Length2(1, 0, 1, 0),
                                  Image = "http://pictures.example/" + std::to_string(i)}));
  }
  create(Kind::ScreenLayer, {}, pictures)->setParent(&rig.engine().root());
  rig.engine().painter().screen();
  const auto end = Clock::now() + std::chrono::seconds(20);
  while (server.requests.size() < 20 && Clock::now() < end) {
    rig.step(0.001);
    server.serve();
  }
  const std::vector<std::string> next(server.requests.begin() + 6,
                                      server.requests.begin() + 8);  // six had left at once
  EXPECT_THAT(next, testing::UnorderedElementsAre("GET /18", "GET /19"));
}

TEST_F(NetworkTest, ASmallReplyThatUnpacksWithoutEndFails) {
  FILE* const packer = ::popen("head -c 64M /dev/zero | gzip -9", "r");
  std::string packed;
  char buffer[4096];
  for (std::size_t size = 0; (size = std::fread(buffer, 1, sizeof buffer, packer)) > 0;) packed.append(buffer, size);
  ASSERT_EQ(::pclose(packer), 0);
  server.pieces = {"HTTP/1.1 200 OK\r\nContent-Encoding: gzip\r\nConnection: close\r\n\r\n" + packed};
  ask("bomb");
  waitFor(1);
  EXPECT_NE(replies[0].HttpError, HttpProblem::OK);
}

}  // namespace
