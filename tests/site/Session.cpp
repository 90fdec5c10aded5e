#include <gtest/gtest.h>

#include "common/account/AuthenticationStates.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

class Session : public testing::Test {
 protected:
  HttpReply ask(const std::string& method, const std::string& address, const Json& body = {}) {
    const std::string sent = body.isNull() ? "" : body.dump();
    return site.answer({.method = method, .url = "https://" + address, .body = sent, .authenticated = true})->reply;
  }
  Json read(const std::string& address) { return Json::parse(ask("GET", address).Body); }
  int refusal(const std::string& path, const Json& body) {  // its code; -1 for a call that is served
    const HttpReply reply = ask("POST", AUTH + path, body);
    if (reply.StatusCode == 200) return -1;
    return static_cast<int>(Json::parse(reply.Body)["errors"].items().at(0)["code"].integer().value());
  }
  static Json login(const char* name, const char* password) {
    return Json::record({{"ctype", "Username"}, {"cvalue", name}, {"password", password}});
  }
  static Json signUp(const char* name, const char* password, const char* birthdate = "2005-3-5T12:00:00.000Z") {
    return Json::record({{"username", name}, {"password", password}, {"birthdate", birthdate}, {"bundleId", "10462"}});
  }

  const std::string AUTH = "auth.kivora.example/v1/";
  site::Site site;
  Rig rig;
};

TEST_F(Session, SomebodyNewSignsUpLeavesAndComesBack) {
  rig.setWallTime(1'797'000'000);
  const std::string info = "api.kivora.example/users/account-info";
  EXPECT_EQ(ask("POST", AUTH + "logout").StatusCode, 200);
  EXPECT_EQ(ask("GET", info).StatusCode, 401);
  EXPECT_EQ(ask("POST", "auth.kivora.example/v3/signup", signUp("Ada_Pilot", "sail-away")).StatusCode, 200);
  EXPECT_EQ(read(info)["username"], Json("Ada_Pilot"));
  EXPECT_EQ(read(info)["ageGroup"], Json("18+"));
  EXPECT_EQ(read("friends.kivora.example/v1/my/friends/count")["count"], Json(0));
  EXPECT_EQ(read("api.kivora.example/incoming-items/counts")["unreadMessageCount"], Json(0));
  const std::string id = read(info)["userId"].id().value();
  const std::string subscriptions =
      "apis.kivora.example/developer-subscriptions/v1/subscriptions?status=Active&userId=";
  EXPECT_TRUE(read(subscriptions + id)["data"].items().empty());
  ask("POST", AUTH + "logout");
  EXPECT_EQ(refusal("login", login("ada_pilot", "sail-away")), -1);
  EXPECT_EQ(read(info)["username"], Json("Ada_Pilot"));
}

TEST_F(Session, ALogInIsRefusedForAReason) {
  using enum LoginErrorCodes;
  const std::tuple<const char*, const char*, const char*, LoginErrorCodes> cases[] = {
      {"Username", "MiraStone", "guessed", IncorrectCValueOrPassword},
      {"Username", "nobody", "guessed", IncorrectCValueOrPassword},
      {"Username", "MiraStone", "", CValueAndPasswordRequired},
      {"Username", "pixel_heron", "mostly-birds", Captcha},
      {"Username", "GravelRunner", "fastest-lap", AccountLocked},
      {"Email", "family@mail.example", "sing-along", MoreThanOneUsername},
      {"Email", "mira@mail.example", "keep-the-light", AccountNotVerified}};
  for (const auto& [type, name, password, code] : cases) {
    const Json body = Json::record({{"ctype", type}, {"cvalue", name}, {"password", password}});
    EXPECT_EQ(refusal("login", body), static_cast<int>(code)) << name;
  }
  Json solved = login("pixel_heron", "mostly-birds");
  solved.set("captchaToken", "solved");
  EXPECT_EQ(refusal("login", solved), -1);
  for (int i = 0; i < 4; ++i) refusal("login", login("MiraStone", "guessed"));
  EXPECT_EQ(refusal("login", login("MiraStone", "keep-the-light")), static_cast<int>(TooManyAttempts));
  rig.advance(61);
  EXPECT_EQ(refusal("login", login("MiraStone", "keep-the-light")), -1);
}

TEST_F(Session, ASecondStepOpensItWithTheRightCodeOnly) {
  ask("POST", AUTH + "logout");
  const Json reply = Json::parse(ask("POST", AUTH + "login", login("OakAndEmber", "long-walks")).Body);
  EXPECT_EQ(site.world.userId, "");
  Json step = Json::record({{"username", "OakAndEmber"},
                            {"ticket", reply["twoStepVerificationData"]["ticket"]},
                            {"code", "654321"},
                            {"rememberDevice", true}});
  EXPECT_EQ(refusal("twostepverification/verify", step), static_cast<int>(TwoStepErrorCodes::InvalidCode));
  step.set("code", "123456");
  EXPECT_EQ(refusal("twostepverification/verify", step), -1);
  EXPECT_EQ(site.world.userId, "1002");
  EXPECT_EQ(refusal("twostepverification/verify", step), static_cast<int>(TwoStepErrorCodes::InvalidTicket));
}

TEST_F(Session, ASignUpIsRefusedForAReason) {
  using enum SignUpErrorCodes;
  rig.setWallTime(1'797'000'000);
  const std::pair<Json, SignUpErrorCodes> cases[] = {{signUp("MIRASTONE", "sail-away"), UsernameAlreadyTaken},
                                                     {signUp("_ada", "sail-away"), InvalidUsername},
                                                     {signUp("Ada_Pilot", "ada_pilot"), UsernameAndPasswordTheSame},
                                                     {signUp("Ada_Pilot", "short"), InvalidPassword},
                                                     {signUp("Ada_Pilot", "11111111"), PasswordTooSimple},
                                                     {signUp("Ada_Pilot", "sail-away", "yesterday"), InvalidBirthdate}};
  for (const auto& [body, code] : cases) {
    const HttpReply reply = ask("POST", "auth.kivora.example/v3/signup", body);
    EXPECT_EQ(Json::parse(reply.Body)["errors"].items().at(0)["code"], Json(static_cast<int>(code))) << body.dump();
  }
}

}  // namespace
