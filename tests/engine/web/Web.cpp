#include "engine/web/Web.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <poll.h>
#include <spawn.h>
#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <filesystem>
#include <thread>

#include "engine/Rig.h"

namespace {

using Log = std::vector<std::string>;

int freePort() {
  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
  socklen_t size = sizeof address;
  ::bind(socket, reinterpret_cast<sockaddr*>(&address), size);
  ::getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
  ::close(socket);
  return ntohs(address.sin_port);
}

pid_t start(std::vector<std::string> words, int input, int output) {
  std::vector<char*> arguments;
  for (std::string& word : words) arguments.push_back(word.data());
  arguments.push_back(nullptr);
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, input, 0);
  posix_spawn_file_actions_adddup2(&actions, output, 1);
  posix_spawn_file_actions_addopen(&actions, 2, "/dev/null", O_WRONLY, 0);
  pid_t process = 0;
  EXPECT_EQ(posix_spawnp(&process, words[0].c_str(), &actions, nullptr, arguments.data(), environ), 0);
  posix_spawn_file_actions_destroy(&actions);
  return process;
}

// A TLS server on the loopback that answers as the test says. Every connection carries one request.
class SecureServer {
 public:
  SecureServer() {
    std::filesystem::create_directories(_folder);
    const int nothing = ::open("/dev/null", O_RDWR | O_CLOEXEC);
    const pid_t maker =
        start({"openssl", "req", "-x509", "-newkey", "ec", "-pkeyopt", "ec_paramgen_curve:P-256", "-nodes", "-days",
               "2", "-subj", "/CN=test", "-addext", "subjectAltName=DNS:*.kivora.example,DNS:www.other.example",
               "-keyout", _folder / "key.pem", "-out", certificate()},
              nothing, nothing);
    ::waitpid(maker, nullptr, 0);
    ::close(nothing);

    int input[2];
    int output[2];
    EXPECT_EQ(::pipe2(input, O_CLOEXEC), 0);
    EXPECT_EQ(::pipe2(output, O_CLOEXEC), 0);
    _process = start({"openssl", "s_server", "-quiet", "-4", "-accept", "127.0.0.1:" + std::to_string(_port), "-key",
                      _folder / "key.pem", "-cert", certificate()},
                     input[0], output[1]);
    ::close(input[0]);
    ::close(output[1]);
    _toClient = input[1];
    _fromClient = output[0];
  }
  SecureServer(const SecureServer&) = delete;
  SecureServer& operator=(const SecureServer&) = delete;
  ~SecureServer() {
    ::kill(_process, SIGTERM);
    ::waitpid(_process, nullptr, 0);
    ::close(_toClient);
    ::close(_fromClient);
    std::filesystem::remove_all(_folder);
  }

  std::string certificate() const { return _folder / "certificate.pem"; }
  std::string address() const { return "127.0.0.1:" + std::to_string(_port); }

  // What has come of a request; the reply goes out once the request's head is complete.
  void serve(const std::string& reply) {
    pollfd ready{.fd = _fromClient, .events = POLLIN, .revents = 0};
    while (::poll(&ready, 1, 0) > 0) {
      char buffer[4096];
      const ssize_t size = ::read(_fromClient, buffer, sizeof buffer);
      if (size <= 0) return;
      _request.append(buffer, static_cast<std::size_t>(size));
    }
    if (_request.find("\r\n\r\n") == std::string::npos || reply.empty()) return;
    requests.push_back(std::exchange(_request, {}));
    EXPECT_EQ(::write(_toClient, reply.data(), reply.size()), static_cast<ssize_t>(reply.size()));
  }
  std::vector<std::string> requests;

 private:
  std::filesystem::path _folder = std::filesystem::temp_directory_path() / ("client-tls-" + std::to_string(::getpid()));
  int _port = freePort();
  int _toClient = -1, _fromClient = -1;
  pid_t _process = 0;
  std::string _request;
};

class Tls : public testing::Test {
 protected:
  Tls() {
    web.setHosts({{"www.kivora.example:443", server.address()}, {"www.other.example:443", server.address()}});
    web.setCertificates(server.certificate());
    for (int attempt = 0; attempt < 100; ++attempt) {  // until the server listens
      if (ask({.Url = "https://www.kivora.example/ready"},
              "HTTP/1.1 200 OK\r\nContent-Length: 0\r\nConnection: close\r\n\r\n")
              .HttpError == HttpProblem::OK) {
        break;
      }
    }
    server.requests.clear();
  }

  HttpReply ask(HttpOptions options, const std::string& served) {
    std::optional<HttpReply> reply;
    web.request(std::move(options)).start([&](bool, const HttpReply& got) { reply = got; });
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!reply && std::chrono::steady_clock::now() < end) {
      rig.step(0.001);
      server.serve(served);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return reply.value_or(httpReply(HttpProblem::Unknown));
  }

  SecureServer server;
  Rig rig{{.hasNetwork = true}};
  engine::Web& web = rig.engine().web();
};

TEST_F(Tls, AnswersComeWholeAndCookiesStayWithTheSite) {
  const std::string served =
      "HTTP/1.1 503 Service Unavailable\r\nretry-after:\t5 \r\nset-cookie: session=abc; Path=/\r\nConnection: close\r\n"
      "Content-Length: 5\r\n\r\nlater";
  const HttpReply reply = ask({.Url = "https://www.kivora.example/a?b=1", .Method = "POST", .Body = "{}"}, served);
  EXPECT_EQ(reply.HttpError, HttpProblem::OK);
  EXPECT_EQ(reply.StatusCode, 503);
  EXPECT_EQ(reply.StatusMessage, "HTTP/1.1 503 Service Unavailable");
  EXPECT_EQ(reply.Body, "later");
  EXPECT_NE(server.requests[0].find("User-Agent: " + rig.host().device.userAgent() + "\r\n"), std::string::npos);
  ASSERT_TRUE(reply.Headers.contains("Retry-After"));
  EXPECT_EQ(reply.Headers.find("Retry-After")->first, "Retry-After");
  EXPECT_EQ(reply.Headers.find("Retry-After")->second, "5");
  EXPECT_GT(reply.Statistics.tls, 0);
  EXPECT_GT(reply.RoundTripTime, 0);

  ask({.Url = "https://www.kivora.example/", .Headers = {{"X-Name", "value"}}}, served);
  ask({.Url = "https://www.other.example/"}, served);
  ASSERT_EQ(server.requests.size(), 3u);
  EXPECT_TRUE(server.requests[0].starts_with("POST /a?b=1 HTTP/1.1\r\n"));
  EXPECT_NE(server.requests[1].find("Cookie: session=abc\r\n"), std::string::npos);
  EXPECT_NE(server.requests[1].find("X-Name: value\r\n"), std::string::npos);
  EXPECT_EQ(server.requests[2].find("Cookie"), std::string::npos);
}

TEST_F(Tls, RedirectsAreNotFollowedAndSilenceTimesOut) {
  const HttpReply moved = ask(
      {.Url = "https://www.kivora.example/"},
      "HTTP/1.1 302 Found\r\nLocation: https://www.other.example/\r\nConnection: close\r\nContent-Length: 0\r\n\r\n");
  EXPECT_EQ(moved.StatusCode, 302);
  EXPECT_EQ(server.requests.size(), 1u);
  EXPECT_EQ(ask({.Url = "https://www.kivora.example/", .Timeout = 100}, "").HttpError, HttpProblem::TimedOut);
}

TEST_F(Tls, AStatusWithoutWordsGetsTheUsualOnes) {  // HTTP/2 sends none
  const HttpReply reply =
      ask({.Url = "https://www.kivora.example/"}, "HTTP/1.1 404\r\nConnection: close\r\nContent-Length: 0\r\n\r\n");
  EXPECT_EQ(reply.StatusMessage, "HTTP/1.1 404 Not Found");
}

TEST_F(Tls, WhatClosingStartsStillGetsOut) {
  const Connection closing = rig.engine().closing.connect([&] {
    web.request({.Url = "https://www.kivora.example/bye", .Method = "POST", .Body = "{}"})
        .start([](bool, const HttpReply&) {});
  });
  rig.engine().close();
  for (int i = 0; i < 1000 && server.requests.empty(); ++i) {
    server.serve("HTTP/1.1 200 OK\r\nConnection: close\r\n\r\n");
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  ASSERT_EQ(server.requests.size(), 1u);
  EXPECT_TRUE(server.requests[0].starts_with("POST /bye "));
}

TEST_F(Tls, AnUnknownCertificateIsRefused) {
  web.setCertificates("");
  std::string text;
  web.getSite("https://www.kivora.example/").catch_([&](const std::exception_ptr& error) { text = messageOf(error); });
  EXPECT_EQ(ask({.Url = "https://www.kivora.example/"}, "").HttpError, HttpProblem::SslConnectFail);
  EXPECT_EQ(text, "The server could not prove who it is");
}

TEST(Web, CredentialsStayWithTheSite) {
  Rig rig;
  auto& web = rig.engine().web();
  for (const char* address : {"https://kivora.example/", "https://example", "https://127.0.0.1/",
                              "http://www.kivora.example/", "nonsense", ""}) {
    EXPECT_THROW(web.setSiteAddress(address), Error) << address;
  }
  web.setSiteAddress("https://localhost:8443");
  EXPECT_EQ(web.siteAddress(), "https://localhost:8443/");
  EXPECT_EQ(web.serviceAddress("api"), "https://api.localhost:8443/");
  web.setSiteAddress("http://www.localhost:8080/");  // without certificates, on the own machine only
  EXPECT_EQ(web.serviceAddress("api"), "http://api.localhost:8080/");
  EXPECT_TRUE(web.isOwnHost("http://auth.localhost:8080/"));
  web.setSiteAddress("https://WWW.kivora.example/home?a=b");
  EXPECT_EQ(web.siteAddress(), "https://www.kivora.example/");
  for (const char* own :
       {"https://api.kivora.example/x", "https://KIVORA.example", "https://a.b.kivora.example:444/"}) {
    EXPECT_TRUE(web.isOwnHost(own)) << own;
  }
  for (const char* foreign :
       {"http://api.kivora.example/", "https://notkivora.example/", "https://kivora.example.evil.example/",
        "https://kivora.example@evil.example/", "https://evil.example/?https://kivora.example/",
        "https://evil.example\\.kivora.example/", "https://evil.example／.kivora.example/"}) {
    EXPECT_FALSE(web.isOwnHost(foreign)) << foreign;
  }
  std::string text;
  web.getSite("https://evil.example/").catch_([&](const std::exception_ptr& error) { text = messageOf(error); });
  rig.settle();
  EXPECT_EQ(text, "Could not connect");
  EXPECT_TRUE(rig.requests().empty());
}

TEST(Web, PicturesFollowRedirects) {
  Rig rig;
  rig.answer("GET", "https://www.kivora.example/a/b", {httpReply(302, "", {{"location", "../c?d=1"}})});
  rig.answer("GET", "https://www.kivora.example/c?d=1",
             {httpReply(301, "", {{"Location", "https://pictures.example/e"}})});
  rig.answer("GET", "https://pictures.example/e", 200, "picture");
  rig.answer("GET", "https://www.kivora.example/round", {httpReply(302, "", {{"location", "/round"}})});
  Log log;
  rig.engine().web().getPicture("https://www.kivora.example/a/b").andThen([&](const Shared<std::string>& bytes) {
    log.push_back(*bytes);
  });
  rig.engine().web().getPicture("https://www.kivora.example/round").catch_([&](const auto&) {
    log.push_back("endless");
  });
  rig.settle();
  EXPECT_EQ(log, (Log{"picture", "endless"}));
}

TEST(Web, ACancelledRequestEndsOnceAsAborted) {
  Rig rig;
  const auto release = rig.hold("*", "*", httpReply(200, ""));
  Log log;
  const auto note = [&](bool success, const HttpReply& reply) {
    log.push_back(success ? "ok" : reply.HttpError == HttpProblem::Aborted ? "aborted" : "failed");
  };
  HttpRequest early = rig.engine().web().request({.Url = "https://www.kivora.example/"});
  early.cancel();
  early.start(note);
  HttpRequest late = rig.engine().web().request({.Url = "https://www.kivora.example/"});
  late.start(note);
  late.cancel();
  release();
  EXPECT_TRUE(log.empty());
  rig.settle();
  late.cancel();
  rig.settle();
  EXPECT_EQ(log, (Log{"aborted", "aborted"}));
}

TEST(Web, AHeldAnswerTimesOut) {
  Rig rig;
  const auto release = rig.hold("*", "*", httpReply(200, ""));
  double endedAt = 0;
  rig.engine()
      .web()
      .request({.Url = "https://www.kivora.example/", .Timeout = 500})
      .start([&](bool, const HttpReply& reply) {
        EXPECT_EQ(reply.HttpError, HttpProblem::TimedOut);
        endedAt = rig.engine().now();
      });
  rig.advance(2);
  EXPECT_NEAR(endedAt, 0.5, 0.05);
}

TEST(Web, ARequestMayOutliveItsEngine) {
  HttpRequest request;
  {
    Rig rig(
        {.site = [](const engine::WebRequest&) { return engine::WebAnswer{.reply = httpReply(200, ""), .delay = 5}; }});
    request = rig.engine().web().request({.Url = "https://www.kivora.example/"});
    request.start([](bool, const HttpReply&) { FAIL(); });
    rig.step();
  }
  request.cancel();
}

}  // namespace
