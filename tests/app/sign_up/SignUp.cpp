#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/UniversalApp.h"
#include "app/sign_up/BirthdayPicker.h"
#include "app/sign_up/DateHelper.h"
#include "app/sign_up/ScrollingPicker.h"
#include "app/sign_up/validators.h"
#include "common/program/Surroundings.h"
#include "engine/Engine.h"
#include "engine/Rig.h"
#include "engine/scene/Model.h"
#include "engine/scene/Scene.h"
#include "engine/web/Web.h"
#include "site/Site.h"

namespace {

TEST(DateHelper, ADateThatCannotBeIsTheNearestThatCan) {
  Rig rig;
  rig.setWallTime(1.78e9);  // in 2026
  const Birthday today = app::DateHelper::today();
  const std::pair<Birthday, Birthday> CASES[] = {{{2, 31, 2000}, {2, 29, 2000}},    {{2, 29, 2001}, {2, 28, 2001}},
                                                 {{2, 29, 1900}, {2, 28, 1900}},    {{4, 31, 2010}, {4, 30, 2010}},
                                                 {{12, 31, today.Year + 1}, today}, {today, today}};
  for (const auto& [asked, given] : CASES) EXPECT_EQ(app::DateHelper::nearestValid(asked), given) << asked.ToString();
}

TEST(LocalSignUpUsernameValidator, KnowsTheRulesOfNames) {
  using enum UsernameIssue;
  const std::pair<const char*, std::vector<UsernameIssue>> CASES[] = {
      {"", {LengthTooShortOrTooLong}},
      {"abc", {}},
      {"twenty_letters_long1", {MultipleUnderscores}},
      {"more_than20letterslong", {LengthTooShortOrTooLong}},
      {"_", {LengthTooShortOrTooLong, BoundingUnderscore}},
      {"a b", {ContainsInvalidCharacter}},
      {"zo\xC3\xAB", {ContainsInvalidCharacter}}};
  for (const auto& [name, issues] : CASES) EXPECT_EQ(app::locallyValidateUsername(name), issues) << name;
}

TEST(LocalSignUpPasswordValidator, CountsCharacters) {
  EXPECT_EQ(app::checkPassword("", "\u043F\u0430\u0440\u043E\u043B\u044C").validity, InputValidity::Invalid);
  EXPECT_EQ(app::checkPassword("", "lantern8").validity, InputValidity::Unvalidated);
}

class Picker : public testing::Test {
 protected:
  void show(std::size_t count, double target) {
    const auto select = [=, this](std::size_t i) {
      selected.push_back(i);
      if (i != FORBIDDEN) show(count, static_cast<double>(i));
    };
    around.show(vuxel::make<app::ScrollingPicker>({.count = count,
                                                   .entrySize = 50,
                                                   .isHorizontal = isHorizontal,
                                                   .renderEntry = [](std::size_t) { return vuxel::nothing; },
                                                   .target = target,
                                                   .onSelected = select,
                                                   .attributes = {Size = {100, 200}}}));
  }
  double middleOf(const char* entry) {
    const Object& box = rig.find(entry);
    return box.get(PositionOnScreen).y + box.get(SizeOnScreen).y / 2;
  }

  static constexpr std::size_t FORBIDDEN = 9;
  bool isHorizontal = false;
  Rig rig;
  Surroundings around;
  std::vector<std::size_t> selected;
};

TEST_F(Picker, FollowsFingersTapsAndFlings) {
  show(10, 2);
  rig.advance(0.1);
  EXPECT_TRUE(selected.empty());  // nobody has chosen yet
  rig.tap({50, 150});             // one below the middle
  rig.advance(2);
  rig.drag({50, 100}, {0, 100}, 1);
  rig.advance(2);
  rig.drag({50, 150}, {0, -100}, 0.1);
  rig.advance(2);
  ASSERT_EQ(selected.size(), 3u);
  EXPECT_EQ(selected[0], 3u);
  EXPECT_EQ(selected[1], 1u);
  EXPECT_GT(selected[2], 3u);  // runs on
}

TEST_F(Picker, TheMouseWheelTurnsItEntryByEntry) {
  struct Case {
    const char* what;
    std::vector<Vector2> notches;
    double pause;
    std::size_t wanted;
    bool isHorizontal = false;
  };
  const std::vector<Vector2> strokes(24, {0, -0.1});
  for (const Case& item : {Case{"slowly", {{0, -1}, {0, -1}, {0, 1}}, 2, 5},
                           {"quickly", {{0, -1}, {0, -1}, {0, -1}, {0, -1}}, 0.05, 8},
                           {"by a touchpad", strokes, 0.05, 6},
                           {"sideways, where it stands upright", {{-1, 0}}, 1, 4},
                           {"sideways", {{-1, 0}, {-1, 0}, {1, 0}}, 0.05, 5, true},
                           {"up and down, where it lies", {{0, -1}}, 1, 5, true}}) {
    isHorizontal = item.isHorizontal;
    show(9, 4);
    selected = {4};
    for (const Vector2 notches : item.notches) {
      rig.wheel({50, 100}, notches);
      rig.advance(item.pause);
    }
    EXPECT_EQ(selected.back(), item.wanted) << item.what;
  }
}

TEST_F(Picker, FollowsAMouseThatLeavesIt) {
  const auto turn = [this](InputState state, Vector2 at) {
    rig.hover(at);
    rig.engine().input().queue({.kind = InputKind::Mouse, .state = state, .position = at});
    rig.advance(0.5);
  };
  show(10, 2);
  turn(InputState::Begin, {50, 100});
  rig.hover({150, 50});
  turn(InputState::End, {150, 0});
  EXPECT_THAT(selected, testing::ElementsAre(4u));
}

TEST_F(Picker, ATapBesideTheEntriesIsForNone) {
  show(2, 0);
  rig.advance(0.1);
  rig.tap({50, 20});
  rig.advance(1);
  EXPECT_TRUE(selected.empty());
}

TEST_F(Picker, SpringsBackFromWhatCannotBeHad) {
  show(10, 8);
  rig.advance(0.1);
  rig.tap({50, 150});
  rig.advance(3);
  EXPECT_THAT(selected, testing::ElementsAre(FORBIDDEN));
  EXPECT_NEAR(middleOf("9"), 100, 1);  // the one before it
}

TEST_F(Picker, AnEmptyOneBearsEverything) {
  show(0, 3);
  rig.advance(0.1);
  rig.tap({50, 100});
  rig.drag({50, 100}, {0, 50}, 0.1);
  rig.advance(1);
  EXPECT_TRUE(selected.empty());
}

TEST_F(Picker, ADayThatAMonthLacksComesBackAfterIt) {
  rig.setWallTime(1.78e9);  // in 2026
  Birthday chosen{1, 31, 2025};
  const std::function<void()> ask = [&] {
    around.show(vuxel::make<app::BirthdayPicker>({.birthday = chosen, .onChanged = [&](const Birthday& date) {
                                                    chosen = date;
                                                    ask();
                                                  }}));
  };
  ask();
  const std::tuple<const char*, double, Birthday> TURNS[] = {
      {"Months", 1, {2, 28, 2025}}, {"Months", 1, {3, 31, 2025}},   {"Months", -1, {2, 28, 2025}},
      {"Years", -1, {2, 29, 2024}}, {"Months", 10, {12, 31, 2024}}, {"Months", -10, {2, 29, 2024}},
      {"Days", -1, {2, 28, 2024}},  {"Months", 1, {3, 28, 2024}},   {"Months", -1, {2, 28, 2024}},
      {"Years", 1, {2, 28, 2025}},  {"Days", 3, {2, 28, 2025}},     {"Years", -1, {2, 28, 2024}}};
  for (const auto& [wheel, entries, wanted] : TURNS) {
    rig.wheel(rig.find(wheel).get(PositionOnScreen) + Vector2{5, 100}, {0, -entries});
    rig.advance(1);
    EXPECT_EQ(chosen, wanted) << wheel << " " << chosen.ToString();
  }
}

class SignUp : public testing::Test {
 protected:
  SignUp() {
    site.world.userId.clear();
    program = app::start(rig.engine());
    rig.advance(0.5);
  }
  void tap(const std::string& path) {
    rig.tap(rig.find(path));
    rig.advance(1);
  }
  void type(const std::string& text) {
    rig.type(text);
    rig.advance(1);
  }
  void goToNames() {
    tap("SignUp");
    tap("Buttons/Next");
    tap("Characters/Loaded/2/Entry");
    tap("Pair/Next");
  }
  long sent(const std::string& path) {
    return std::ranges::count_if(rig.requests(), [&](const auto& request) { return request.url.ends_with(path); });
  }

  site::Site site;
  Rig rig{{.site = site.responder()}};
  std::shared_ptr<void> program;
};

TEST_F(SignUp, LeadsStepByStepIntoTheApp) {
  goToNames();
  type("MiraStone");
  EXPECT_TRUE(rig.findText("Username must not be taken"));
  tap("Widget/Buttons/Next");
  EXPECT_FALSE(rig.findText("Choose a Password"));
  rig.focus(rig.find("Input/Field/Input"));
  type("42");
  rig.set("screen.viewport", Json::List{667, 375});
  rig.advance(1);
  EXPECT_EQ(rig.find("Input/Field/Input").get(Text), "MiraStone42");  // though the device was turned
  tap("Widget/Buttons/Next");
  ASSERT_TRUE(rig.findText("Choose a Password"));
  type("lighthouse-7");
  for (int press = 0; press < 2; ++press) rig.returnKey();
  rig.advance(3);
  EXPECT_EQ(sent("/v3/signup"), 1);
  EXPECT_EQ(rig.host().players.local.get()->name, "MiraStone42");
  EXPECT_TRUE(rig.findText("Home"));
}

TEST_F(SignUp, OnlyWhatTheSiteHasJudgedIsTicked) {
  goToNames();
  const auto isTicked = [this] { return rig.findText("Username must not be taken")->parent()->findBelow("Mark"); };
  EXPECT_FALSE(isTicked());
  type("Mi");
  EXPECT_FALSE(isTicked());
  type("raStone42");
  EXPECT_TRUE(isTicked());
}

TEST_F(SignUp, WhoComesInIsTheFigureThatTheyChose) {
  goToNames();
  type("MiraStone42");
  tap("Widget/Buttons/Next");
  type("lighthouse-7");
  rig.returnKey();
  rig.returnKey();
  rig.advance(3);
  rig.host().native.event.fire("DeepLink", "", R"({"url":"kivora://navigation/avatar"})");
  rig.advance(5);
  std::set<std::string> worn;
  for (const Object* const model : engine::objectsOf(rig.engine().scene().world(), Kind::Model)) {
    const auto* const figure = rig.engine().scene().avatars.dressed(*model);
    for (const auto& [property, things] : figure ? figure->worn : engine::Things())
      for (const auto& thing : things) worn.insert(thing->id);
  }
  const std::vector<std::string>& chosen = site.world.items.at("10463").contains;
  EXPECT_EQ(worn, std::set<std::string>(chosen.begin(), chosen.end()));
  for (const char* const kind : {"Shirt", "Pants", "Hat"}) {  // and there is more to put on
    const auto isOther = [&](const std::string& id) {
      return site.world.items.at(id).type == kind && !worn.contains(id);
    };
    EXPECT_TRUE(std::ranges::any_of(site.world.user().items, isOther)) << kind;
  }
}

TEST_F(SignUp, TheKeeperWavesThoughNobodyAnswers) {
  rig.fail("GET", "*");
  tap("SignUp");
  const Object& hand = rig.find("RightHand");
  std::set<double> heights;
  for (int i = 0; i < 20; ++i) {
    rig.advance(0.2);
    heights.insert(hand.get(Pose).position.y);
  }
  EXPECT_GT(*heights.rbegin(), *heights.begin() + 1);
}

TEST_F(SignUp, OnlyTheChosenAvatarGreets) {
  const auto moves = [this](const std::string& place) {
    const ObjectRef hand = rig.find("Characters/Loaded/" + place).findBelow("RightHand")->ref();
    const Transform before = hand->get(Pose);
    rig.advance(0.2);
    return hand->get(Pose) != before;
  };
  tap("SignUp");
  tap("Buttons/Next");
  EXPECT_FALSE(moves("2"));
  tap("Characters/Loaded/2/Entry");
  EXPECT_TRUE(moves("2"));
  tap("Characters/Loaded/1/Entry");
  rig.advance(2);
  EXPECT_FALSE(moves("2"));
}

TEST_F(SignUp, AnAvatarThatWasRefusedIsAskedForUntilItComesOnceAtATime) {
  const char* const LOOK = "*/outfits/7054/details";
  const auto asked = [this] { return sent("/outfits/7054/details"); };
  const auto isThere = [this] { return rig.find("Characters/Loaded/2").findBelow("RightHand") != nullptr; };
  rig.answer("GET", LOOK, {httpReply(500, "")});
  tap("SignUp");
  for (int visit = 0; visit < 3; ++visit) {
    tap("Buttons/Next");
    rig.back();
    rig.advance(1);
  }
  const long before = asked();
  rig.advance(60);
  EXPECT_EQ(asked(), before);
  tap("Buttons/Next");
  rig.advance(60);
  EXPECT_LE(asked(), before + 6);
  EXPECT_FALSE(isThere());
  rig.answer("GET", LOOK, {httpReply(200, "{}")});
  rig.advance(31);
  EXPECT_TRUE(isThere());
}

TEST_F(SignUp, WhoComesAgainFindsTheirAvatarChosenIfItCanStillBeHad) {
  rig.host().settings.set("PrefetchCharacterInfoForSignUp", "true");  // each visit asks for them anew
  const auto choices = [this] {
    rig.advance(25);  // they are sent together
    return std::ranges::count_if(rig.analytics(), [](const auto& entry) {
      return entry.fields.contains("btn") && entry.fields.at("btn") == "avatarSelected";
    });
  };
  goToNames();
  EXPECT_EQ(choices(), 1);
  for (int step = 0; step < 2; ++step) {
    rig.back();
    rig.advance(1);
  }
  tap("Buttons/Next");
  EXPECT_EQ(choices(), 2);
  tap("Pair/Next");
  ASSERT_TRUE(rig.findText("Choose a Username"));
  for (int step = 0; step < 3; ++step) {
    rig.back();
    rig.advance(1);
  }
  rig.answer("GET", "*/v3/signup/bundles", {httpReply(200, R"({"data":[{"bundleId":10462,"userOutfitId":7053}]})")});
  tap("SignUp");
  tap("Buttons/Next");
  tap("Pair/Next");
  EXPECT_EQ(choices(), 2);
  EXPECT_FALSE(rig.findText("Choose a Username"));
}

TEST_F(SignUp, TheReturnKeyOfADeskLeadsOn) {
  goToNames();
  type("MiraStone42");
  rig.key(KeyCode::Return);
  rig.advance(1);
  ASSERT_TRUE(rig.findText("Choose a Password"));
  type("lighthouse-7");
  rig.key(KeyCode::Return);
  rig.advance(3);
  EXPECT_EQ(sent("/v3/signup"), 1);
}

TEST_F(SignUp, WhatOneAgreesToIsNeverCovered) {
  goToNames();
  type("MiraStone42");
  tap("Widget/Buttons/Next");
  rig.set("keyboard.height", 190);
  rig.set("keyboard.visible", true);
  const auto isSeen = [this] {
    const ObjectRef link = rig.findText("Privacy Policy");
    return rig.objectAt(link->get(PositionOnScreen) + link->get(SizeOnScreen) * 0.5) == link;
  };
  rig.set("screen.viewport", Json::List{320, 480});
  rig.advance(1);
  EXPECT_TRUE(isSeen());
  rig.set("screen.viewport", Json::List{568, 320});
  rig.advance(1);
  rig.drag({400, 100}, {0, -90}, 0.5);
  rig.advance(1);
  EXPECT_TRUE(isSeen());
  rig.set("keyboard.visible", false);
  rig.advance(1);
  const Object& words = rig.find("Step/Words");
  EXPECT_GE(rig.find("Character/Place").get(PositionOnScreen).y,  // the figure stands below
            words.get(PositionOnScreen).y + words.get(SizeOnScreen).y);
}

TEST_F(SignUp, ThePanelStandsOnTheKeyboardOfADeviceWithABar) {
  rig.host().screen.safeZone.set({.bottom = 34});
  goToNames();
  rig.set("keyboard.height", 290);
  rig.set("keyboard.visible", true);
  rig.advance(2);
  const Object& panel = rig.find("Step/Widget");
  EXPECT_NEAR(panel.get(PositionOnScreen).y + panel.get(SizeOnScreen).y, 667 - 290, 1);
}

TEST_F(SignUp, WhateverGoesWrongOneCanTryAgain) {
  goToNames();
  type("MiraStone42");
  tap("Widget/Buttons/Next");
  type("lighthouse-7");
  long tries = 0;
  for (const auto& [status, body] :
       {std::pair{401, "{}"}, {408, ""}, {429, "{}"}, {503, "{}"}, {200, "no JSON"}, {200, "{}"}}) {
    rig.answer("POST", "*/v3/signup", {httpReply(status, body)}, 1);
    tap("Widget/Buttons/Next");
    EXPECT_EQ(sent("/v3/signup"), ++tries) << status << body;
    EXPECT_FALSE(rig.engine().input().focusedBox());  // the keyboard covers no captcha
  }
  tap("Widget/Buttons/Next");
  EXPECT_EQ(rig.host().players.local.get()->name, "MiraStone42");
}

TEST_F(SignUp, AnAccountWhoseAnswerWasLostLetsItsOwnerIn) {
  goToNames();
  type("MiraStone42");
  tap("Widget/Buttons/Next");
  type("lighthouse-7");
  const auto signUp = site.responder();
  rig.engine().web().respond([&, isLost = false](const engine::WebRequest& request) mutable {
    if (isLost || !request.url.ends_with("/v3/signup")) return std::optional<engine::WebAnswer>();
    isLost = true;
    signUp(request);
    return std::optional(engine::WebAnswer{httpReply(HttpProblem::TimedOut)});
  });
  tap("Widget/Buttons/Next");
  EXPECT_TRUE(rig.findText("No network connection."));
  EXPECT_EQ(rig.host().players.local.get()->id, "0");
  tap("Widget/Buttons/Next");
  EXPECT_EQ(rig.host().players.local.get()->name, "MiraStone42");
  EXPECT_TRUE(rig.findText("Home"));
}

TEST_F(SignUp, ARefusalLeadsBackToWhatIsWrong) {
  goToNames();
  type("MiraStone42");
  tap("Widget/Buttons/Next");
  type("lighthouse-7");
  site.world.people["77"] = {.id = "77", .name = "MiraStone42"};  // somebody was faster
  tap("Widget/Buttons/Next");
  EXPECT_TRUE(rig.findText("This username is already taken."));
  EXPECT_TRUE(rig.findText("Choose a Username"));
  const long before = sent("/v3/signup");
  tap("Widget/Buttons/Next");  // the field knows it, too
  EXPECT_TRUE(rig.findText("Choose a Username"));
  EXPECT_EQ(sent("/v3/signup"), before);
}

TEST_F(SignUp, ARefusedBirthdayLeavesTheNameAsItWas) {
  goToNames();
  type("MiraStone42");
  tap("Widget/Buttons/Next");
  type("lighthouse-7");
  rig.answer("POST", "*/v3/signup", {httpReply(403, R"({"errors":[{"code":10}]})")}, 1);
  tap("Widget/Buttons/Next");
  ASSERT_TRUE(rig.findText("When's Your Birthday?"));
  tap("Buttons/Next");
  tap("Pair/Next");
  EXPECT_EQ(rig.find("Input/Field/Input").get(Text), "MiraStone42");
  tap("Widget/Buttons/Next");
  EXPECT_TRUE(rig.findText("Choose a Password"));
}

TEST_F(SignUp, ANameThatCannotBeCheckedIsCheckedAgain) {
  goToNames();
  rig.fail("GET", "*/v2/usernames/validate*");
  type("NewSailor");
  EXPECT_TRUE(rig.findText("Can't be checked right now, trying again"));
  rig.answer("GET", "*/v2/usernames/validate*", {httpReply(200, R"({"issues":["None"]})")});
  rig.advance(5);
  EXPECT_FALSE(rig.findText("Can't be checked right now, trying again"));
  tap("Widget/Buttons/Next");
  EXPECT_TRUE(rig.findText("Choose a Password"));
}

TEST_F(SignUp, GoesOnOnePageToo) {
  rig.host().settings.set("UniAppEnableSinglePageSignUpDev", "true");
  tap("SignUp");
  const auto type = [this](const std::string& field, const std::string& text) {
    rig.focus(rig.find(field + "/Control/Input/Field/Input"));
    this->type(text);
  };
  const char *const BIRTHDAY_FIRST = "Please set your birthday first.", *const RULE = "Username must not be taken";
  type("Username", "_");
  EXPECT_TRUE(rig.findText(BIRTHDAY_FIRST));
  EXPECT_FALSE(rig.findText(RULE));
  rig.key(KeyCode::Tab);
  rig.advance(0.1);
  this->type("lighthouse-7");
  tap("Rows/SignUp");
  EXPECT_EQ(sent("/v2/signup"), 0);  // without a birthday
  tap("Birthday/Control");
  tap("Confirm");
  EXPECT_TRUE(rig.findText("This username can't be used."));  // in one line, until somebody types there
  EXPECT_FALSE(rig.findText(RULE));
  rig.focus(rig.find("Username/Control/Input/Field/Input"));
  rig.advance(1);
  EXPECT_TRUE(rig.findText(RULE));
  rig.find("Username/Control/Input/Field/Input").set({Text = "NewSailor"});
  rig.key(KeyCode::Return);
  rig.advance(1);
  EXPECT_EQ(rig.engine().input().focusedBox().get(), &rig.find("Password/Control/Input/Field/Input"));
  tap("Rows/SignUp");
  rig.advance(2);
  EXPECT_EQ(sent("/v2/signup"), 1);
  EXPECT_EQ(rig.host().players.local.get()->name, "NewSailor");
}

TEST_F(SignUp, WithoutAvatarsItBeginsAnew) {
  rig.fail("GET", "*/v3/signup/bundles");
  tap("SignUp");
  tap("Buttons/Next");
  rig.advance(40);
  EXPECT_TRUE(rig.findText("Log In"));
}

}  // namespace
