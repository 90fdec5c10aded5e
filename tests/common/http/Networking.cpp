#include "common/http/Networking.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "common/http/AppHttpService.h"
#include "common/http/NetworkProfiler.h"
#include "common/http/PlainRequest.h"
#include "common/http/RequestLayers.h"
#include "common/http/RetryPause.h"
#include "common/http/Url.h"
#include "engine/Rig.h"

namespace {

constexpr const char* ADDRESS = "https://games.kivora.example/v1/games";

class NetworkingTest : public testing::Test {
 protected:
  NetworkingTest() { rig.engine().web().setSiteAddress("https://www.kivora.example"); }

  Request send(std::string method = "GET", RequestOptions options = {}) {
    const Request request = Networking().request(ADDRESS, std::move(method), std::move(options));
    request.andThen(
        [this](const HttpResponse& response) { outcome = "resolved " + std::to_string(response.responseCode); });
    request.catch_([this](const std::exception_ptr& error) {
      try {
        std::rethrow_exception(error);
      } catch (const RequestFailure& failure) {
        outcome = failure.StatusCode     ? "status " + std::to_string(*failure.StatusCode)
                  : !failure.isJSONValid ? "no JSON"
                                         : "problem " + std::to_string(static_cast<int>(failure.HttpError));
      }
    });
    return request;
  }
  // When each attempt went out, in whole seconds.
  std::vector<long> attempts(double seconds) {
    std::vector<long> times;
    const Connection listener =
        rig.engine().web().sent.connect([&](const auto&) { times.push_back(std::lround(rig.engine().now() - began)); });
    rig.advance(seconds, 0.01);
    return times;
  }
  std::vector<long> attemptsOf(std::vector<HttpReply> replies, RequestOptions options = {}) {
    rig.answer("GET", "*", std::move(replies));
    outcome = "pending";
    began = rig.engine().now();
    (void)send("GET", std::move(options));
    return attempts(40);
  }

  Rig rig;
  std::string outcome = "pending";
  double began = 0;
};

HttpReply later(const char* seconds) { return httpReply(429, "{}", {{"Retry-After", seconds}}); }

TEST_F(NetworkingTest, RepeatsWhatMayPassAndGivesUpInTime) {
  const HttpReply ok = httpReply(200, "{}"), busy = httpReply(503, "{}"), lost = httpReply(HttpProblem::ConnectFail);
  struct Case {
    std::vector<HttpReply> replies;
    std::vector<long> later;  // the first attempt goes out in the call
    const char* outcome;
  };
  const Case cases[] = {{{ok}, {}, "resolved 200"},
                        {{busy, lost, httpReply(408, ""), httpReply(504, ""), ok}, {2, 6, 14, 30}, "resolved 200"},
                        {{busy}, {2, 6, 14, 30}, "status 503"},
                        {{lost}, {2, 6, 14, 30}, "problem 4"},
                        {{later("16"), busy, ok}, {16, 20}, "resolved 200"},
                        {{later("17")}, {}, "status 429"},
                        {{later("Wed, 21 Oct 2026 07:28:00 GMT")}, {}, "status 429"},
                        {{httpReply(429, "{}")}, {}, "status 429"},
                        {{httpReply(404, "{}")}, {}, "status 404"},
                        {{httpReply(302, "{}")}, {}, "resolved 302"},
                        {{httpReply(204, "")}, {}, "no JSON"}};
  for (const Case& c : cases) {
    EXPECT_EQ(attemptsOf(c.replies), c.later) << c.outcome;
    EXPECT_EQ(outcome, c.outcome);
  }
  EXPECT_TRUE(attemptsOf({busy}, {.maxRetryCount = 0}).empty());
  EXPECT_EQ(outcome, "status 503");
}

TEST_F(NetworkingTest, ARetryAndTheConnectionsReturnEndTheWaitForTheNextTry) {
  const auto tapRetry = [] { tryAgainNow(); };
  const auto connect = [this] { rig.host().native.connection.fire("signalR", "Connected", "1", "{}"); };
  for (const std::function<void()>& comeBack : {std::function<void()>(tapRetry), std::function<void()>(connect)}) {
    rig.fail("GET", "*");
    outcome = "pending";
    (void)send();
    rig.advance(15);  // the next try is due after 30 s
    rig.answer("GET", "*", 200, "{}");
    comeBack();
    rig.advance(0.1);
    EXPECT_EQ(outcome, "resolved 200");
    const std::size_t sent = rig.requests().size();
    rig.advance(30);
    EXPECT_EQ(rig.requests().size(), sent);
  }
}

TEST_F(NetworkingTest, WhatOneTryMayHaveDoneIsInDoubtWhateverTheNextBrings) {
  const HttpReply lost = httpReply(HttpProblem::TimedOut), unsent = httpReply(HttpProblem::ConnectFail);
  const std::pair<std::vector<HttpReply>, bool> CASES[] = {
      {{unsent}, false}, {{lost, unsent}, true}, {{lost, httpReply(400, "{}")}, true}, {{httpReply(400, "{}")}, false}};
  for (const auto& [replies, isInDoubt] : CASES) {
    rig.answer("PATCH", "*", replies);
    std::optional<bool> told;
    send("PATCH", {.postBody = "{}", .maxRetryCount = 1}).catch_([&](const std::exception_ptr& error) {
      try {
        std::rethrow_exception(error);
      } catch (const Failure& failure) {
        told = mayHaveBeenDone(failure);
      }
    });
    rig.advance(5);
    EXPECT_EQ(told, isInDoubt);
  }
}

TEST_F(NetworkingTest, PostsAreJsonUnlessTheySaySo) {
  rig.answer("*", "*", 200, "{}");
  (void)send("POST", {.postBody = "{}"});
  (void)send("POST", {.postBody = "a", .headers = {{"Content-Type", "text/plain"}}});
  (void)send("PUT", {.postBody = "{}"});
  ASSERT_EQ(rig.requests().size(), 3u);
  EXPECT_EQ(rig.requests()[0].headers.at("Content-Type"), "application/json");
  EXPECT_EQ(rig.requests()[1].headers.at("Content-Type"), "text/plain");
  EXPECT_FALSE(rig.requests()[2].headers.contains("Content-Type"));
}

TEST_F(NetworkingTest, ACancelledRequestRejectsAtOnceAndIsNotSentAgain) {
  rig.answer("GET", "*", 503, "{}");
  const Request request = send();
  rig.advance(1);
  request.cancel();
  EXPECT_EQ(outcome, "problem 1");
  rig.advance(10);
  EXPECT_EQ(rig.requests().size(), 1u);
}

TEST_F(NetworkingTest, AfterLogOutRepliesAreDroppedAndNothingThatChangesIsSentAgain) {
  rig.answer("*", "*", 503, "{}");
  (void)send("POST", {.postBody = "{}"});
  (void)send("GET");
  rig.advance(1);
  HttpCanceller::cancel();
  rig.answer("*", "*", 200, "{}");
  rig.advance(5);
  EXPECT_EQ(outcome, "pending");
  ASSERT_EQ(rig.requests().size(), 3u);
  EXPECT_EQ(rig.requests()[2].method, "GET");
  EXPECT_EQ(rig.warnings(), (std::vector<std::string>(2, std::string("Http request aborted ") + ADDRESS)));
}

TEST_F(NetworkingTest, ServiceAddressesFollowTheSite) {
  EXPECT_EQ(Url().THUMBNAILS_URL, "https://thumbnails.kivora.example/");
  EXPECT_EQ(Url().CHAT_URL, "https://chat.kivora.example/v2");
  EXPECT_FALSE(Url().isVanitySite());
  const ServiceUrls test("http://test.kivora.example/");
  EXPECT_TRUE(test.isVanitySite());
  EXPECT_EQ(test.BASE_URL_SECURE, "https://test.kivora.example/");
  EXPECT_EQ(test.API_URL, "https://api.kivora.example/");
  EXPECT_EQ(ServiceUrls("https://localhost:8080").CHAT_URL, "https://chat.localhost:8080/v2");
  EXPECT_EQ(ServiceUrls("http://www.localhost:8080").CHAT_URL, "http://chat.localhost:8080/v2");
  const ServiceUrls own("http://www.kivora.localhost:8080/");
  EXPECT_EQ(own.BASE_URL_SECURE, "http://www.kivora.localhost:8080/");
  EXPECT_EQ(own.AUTH_URL, "http://auth.kivora.localhost:8080/");
  EXPECT_THROW(ServiceUrls("https://nowhere/a.b"), Error);
  EXPECT_EQ(makeQueryString({{"placeIds", std::vector<std::string>{"1", "2"}},
                             {"cursor", std::optional<std::string>()},
                             {"on", true},
                             {"n", 5},
                             {"ids", "1,2"},
                             {"keyword", "a&b=c d"}}),
            "placeIds=1&placeIds=2&on=true&n=5&ids=1,2&keyword=a%26b%3Dc%20d");
}

TEST_F(NetworkingTest, AnAddressDoesNotLeaveItsPath) {
  for (const char* id : {"..", "."}) {
    EXPECT_THROW(Networking().request(Url().GAME_URL + "v1/games/" + encodeUri(id) + "/favorites"), Failure);
  }
  EXPECT_TRUE(rig.requests().empty());
}

TEST_F(NetworkingTest, WhoIsNoLongerKnownIsSignedOutOnce) {
  int signOuts = 0;
  AppHttpService service([&](const Networking& networking) -> Promise<Done> {
    ++signOuts;
    try {
      co_await networking.request("https://auth.kivora.example/v1/logout", "POST");
    } catch (const Failure&) {
    }
    co_return Done{};
  });
  rig.answer("*", "*", 401, "{}");
  const auto late = rig.hold("GET", "*late", httpReply(401, "{}"));
  for (const char* path : {"a", "b", "late"}) (void)service.request(ADDRESS + std::string(path));
  rig.advance(1);
  EXPECT_EQ(signOuts, 1);
  late();
  rig.advance(1);
  EXPECT_EQ(signOuts, 1);  // that call was sent before
  (void)service.request(ADDRESS);
  rig.advance(1);
  EXPECT_EQ(signOuts, 2);
}

TEST_F(NetworkingTest, PlainRequestsDecodeOrFail) {
  rig.answer("GET", "*", 200, R"({"a":1})");
  rig.answer("POST", "*", 404, "");
  std::string result;
  httpRequest(ADDRESS, "get").andThen([&](const Json& json) { result = json.dump(); });
  rig.advance(0.1);
  EXPECT_EQ(result, R"({"a":1})");
  httpRequest(ADDRESS, "POST", Json::record({{"b", 2}})).catch_([&](const std::exception_ptr& error) {
    result = messageOf(error);
  });
  rig.advance(0.1);
  EXPECT_TRUE(result.starts_with("HTTP 404"));
  EXPECT_EQ(rig.requests().back().body, R"({"b":2})");
  EXPECT_THROW((void)httpRequest(ADDRESS, "DELETE"), Error);
  EXPECT_THROW((void)httpRequest(ADDRESS, "POST"), Error);
  EXPECT_THROW((void)httpRequest(ADDRESS, "POST", Json(5)), Error);
}

TEST_F(NetworkingTest, TheProfilerSumsWhatWasMeasured) {
  NetworkProfiler::track({.queue = 1, .nameLookup = 2, .connect = -1, .tls = -1, .send = 3, .receive = 4});
  NetworkProfiler::track({.queue = 1, .nameLookup = 0, .connect = 5, .tls = 0, .send = 0, .receive = 0});
  std::vector<std::pair<std::string, double>> measures;
  NetworkProfiler::report(
      [&](const std::string&, const std::string& name, double value, double) { measures.emplace_back(name, value); });
  EXPECT_EQ(measures, (std::vector<std::pair<std::string, double>>{{"Queued", 2},
                                                                   {"NameLookup", 2},
                                                                   {"Connect", 5},
                                                                   {"SSLHandshake", 0},
                                                                   {"MakeRequest", 3},
                                                                   {"ReceiveResponse", 4}}));
}

class Layers : public NetworkingTest {
 protected:
  std::string outcomeOf(const layers::RequestFunction& request, double seconds = 1) {
    const auto text = std::make_shared<std::string>("pending");  // the end may come later than this call's
    const auto promise = request(ADDRESS, "GET", {});
    promise.andThen([text](const layers::HttpResponse& response) { *text = response.responseBody.dump(); });
    promise.catch_([text](const std::exception_ptr& error) {
      try {
        std::rethrow_exception(error);
      } catch (const layers::HttpError& failure) {
        *text = std::string(toText(failure.kind)) + ": " + failure.message;
      }
    });
    rig.advance(seconds);
    return *text;
  }
};

TEST_F(Layers, FailuresHaveAKind) {
  const auto request = layers::json(layers::requestDataModel());
  rig.answer("GET", "*", 200, R"([1])");
  EXPECT_EQ(outcomeOf(request), "[1]");
  rig.answer("GET", "*", 200, "plain words");
  EXPECT_EQ(outcomeOf(request), "Invalid Json: Cannot parse : plain words");
  rig.answer("GET", "*", 404, "");
  EXPECT_EQ(outcomeOf(request), "Request Failed: 404");
  rig.answer("GET", "*", 500, "");
  EXPECT_EQ(outcomeOf(request), "Require External Retry: Internal Server Error");
}

TEST_F(Layers, RetriesThriceWhatMayPass) {
  const auto request = layers::retry(layers::requestDataModel());
  rig.answer("GET", "*", 503, "");
  EXPECT_TRUE(outcomeOf(request, 10).starts_with("Require External Retry"));
  EXPECT_EQ(rig.requests().size(), 3u);
  rig.answer("GET", "*", 404, "");
  (void)outcomeOf(request, 10);
  EXPECT_EQ(rig.requests().size(), 4u);
}

TEST_F(Layers, GivesUpAfterATime) {
  const auto never = [](const std::string&, const std::string&, const layers::Options&) {
    static std::vector<Resolver<layers::HttpResponse>> kept;
    return Promise<layers::HttpResponse>::create(
        [](Resolver<layers::HttpResponse> resolver) { kept.push_back(std::move(resolver)); });
  };
  EXPECT_EQ(outcomeOf(layers::timeout(never, 2), 1.9), "pending");
  EXPECT_EQ(outcomeOf(layers::timeout(never, 2), 2.1), "Uni Timeout: Uni Timeout of 2 seconds reached.");
}

TEST_F(Layers, EndpointsAreDescribedAsData) {
  rig.answer("POST", "*", 200, "{}");
  const auto vote = layers::endpoint({.method = "POST",
                                      .url = "games:vote?{ids}&{tags}",
                                      .joinedByCommas = {"ids"},
                                      .body = std::vector<std::string>{"vote", "reason"}});
  (void)vote(layers::requestDataModel(), Json::parse(R"({"ids":[1,2],"tags":["a","b"],"vote":"##NULL##TOKEN##"})"));
  ASSERT_EQ(rig.requests().size(), 1u);
  EXPECT_EQ(rig.requests()[0].url, "https://games.kivora.example/v1/vote?ids=1%2C2&tags=a&tags=b");
  EXPECT_EQ(rig.requests()[0].body, R"({"vote":"##NULL##TOKEN##","reason":null})");
}

TEST(Measurements, AreSentOnceAndAFailureIsOnlyPrinted) {
  Rig rig{{.settings = {{"UsingSendMeasureBatch2", "false"}}}};
  rig.answer("POST", "https://metrics.*/v1/performance/send-measurement", 503, "busy");
  ReportToDiagByCountryCode("Chat", "RoundTripTime", 40, 100);
  rig.advance(60);
  EXPECT_EQ(rig.requests().size(), 1u);
  EXPECT_EQ(rig.warnings(), std::vector<std::string>{"Reporting round trip time by country code failed with status "
                                                     "code: 503, and response: busy"});
}

}  // namespace
