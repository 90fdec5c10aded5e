/*
 * Checks navigation first as plain data and then on screen. A Navigator turns a route and an
 * action into the next route, or null if the action leads nowhere. An AppContainer, mounted
 * through a Tree on a Rig, applies such actions from taps or from an outside signal and shows the
 * resulting screens. Its tests advance the clock by a fraction of a second to look into a
 * transition, or by a whole second to see its end.
 */
#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "packages/navigation/AppContainer.h"
#include "packages/vuxel/Tree.h"

namespace {

using namespace vuxel;
using namespace navigation;
using ActionKind = Action::Kind;

const Navigator TABS = createSwitchNavigator({{"Home", Screen{}}, {"Games", Screen{}}, {"Chat", Screen{}}}, "Home");
// TABS is nested as one of the routes, so an action that names Games or Chat is settled inside
// Tabs.
const Navigator APP = createStackNavigator(
    {{"Details", Screen{}}, {"Search", Screen{}}, {"Start", Screen{}}, {"Tabs", TABS}}, {.initialRouteName = "Tabs"});

// An index of 0 is taken for a plain screen without routes of its own; the active route of a
// navigator counts from 1. For Tabs just the active screen is named, for a stack its entries from
// the bottom up. An id parameter must hold a string, as it is dereferenced unchecked.
std::string describe(const Route& route) {  // "Tabs(Home) Details:7"
  if (route.index == 0) {
    const auto id = route.params.find("id");
    return route.routeName + (id == route.params.end() ? "" : ":" + *id->second.as<std::string>());
  }
  if (route.routeName == "Tabs") return "Tabs(" + activeScreen(route).routeName + ")";
  std::string text;
  for (const Shared<Route>& one : route.routes) text += (text.empty() ? "" : " ") + describe(*one);
  return text;
}

TEST(Navigator, ActionsLeadFromRouteToRoute) {
  const auto details = [](const char* id) { return Place{"Details", {{"id", id}}}; };
  struct Step {
    Action action;
    const char* expected;
  };
  // Each step goes on from the route that the one before left. Push adds an entry even if the name
  // is on top already, while Navigate to the top's own name keeps it and at most changes its
  // parameters: Details:2 becomes Details:3. Going back from Chat leads to Home, not to the tab
  // visited before. Reset builds the stack from the bottom up, wraps a tab's name in Tabs, and
  // without places returns to the start.
  const std::vector<Step> steps = {
      {{ActionKind::GoBack}, "Tabs(Home)"},
      {{ActionKind::Push, {details("1")}}, "Tabs(Home) Details:1"},
      {{ActionKind::Push, {details("2")}}, "Tabs(Home) Details:1 Details:2"},
      {{ActionKind::Navigate, {{"Details"}}}, "Tabs(Home) Details:1 Details:2"},
      {{ActionKind::Navigate, {details("3")}}, "Tabs(Home) Details:1 Details:3"},
      {{ActionKind::GoBack}, "Tabs(Home) Details:1"},
      {{ActionKind::Navigate, {{"Search"}}}, "Tabs(Home) Details:1 Search"},
      {{ActionKind::Navigate, {{"Games"}}}, "Tabs(Games)"},  // a tab lies below everything else
      {{ActionKind::Push, {{"Chat"}}}, "Tabs(Chat)"},
      {{ActionKind::GoBack}, "Tabs(Home)"},
      {{ActionKind::Reset, {{"Start"}}}, "Start"},
      {{ActionKind::Reset, {{"Games"}, details("1"), {"Search"}}}, "Tabs(Games) Details:1 Search"},
      {{ActionKind::Reset, {{"Chat"}, details("1")}}, "Tabs(Chat) Details:1"},
      {{ActionKind::Reset}, "Tabs(Home)"}};
  Shared<Route> route = APP.start();
  for (const Step& step : steps) {
    const Shared<Route> next = APP.after(route, step.action);
    const std::string before = describe(*route);
    // Null means that nothing changes, so the old route is kept for the next step.
    if (next) route = next;
    EXPECT_EQ(describe(*route), step.expected) << "after " << before;
  }
  EXPECT_EQ(APP.after(route, {ActionKind::Push, {{"Nowhere"}}}), nullptr);
}

// Mounts a two-screen stack as soon as the fixture is built. The tree comes last among the members
// because its container points to actions and calls back into heard; it must be the first to go.
class AppContainerTest : public testing::Test {
 protected:
  // The Search box starts without text and gets it from the test alone, never from these
  // properties. If "typed" is there later, the very same screen has survived. The button copies
  // at, since it is pressed long after this function has returned.
  static Element list(const Navigation& at) {
    return Frame({Size = WHOLE}, {{"Search", TextBox({Size = Length2(1, 0, 0, 40)})},
                                  {"Open", TextButton({Position = Length2(0, 0, 0, 100), Size = Length2(1, 0, 0, 40),
                                                       Text = "Open", Activated = [at] {
                                                         at.push("Channel", {{"id", "7"}});
                                                       }})}});
  }
  static Element channel(const Navigation& at) {
    return TextLabel({Size = Length2(1, 0, 1, 0), Text = "Channel " + at.getParam<std::string>("id")});
  }
  // The back button appears just where there is something to go back to: not over List, and not
  // over a Channel that is the lowest screen.
  static Header header(const Navigation& at) {
    return {.title = at.route().routeName, .backButton = [](const Navigation& here) {
              return TextButton({Size = Length2(0, 36, 0, 36), Text = "<", Activated = [here] { here.goBack(); }});
            }};
  }
  static Element onLayer(Element screens) { return ScreenLayer({}, {{"Screens", std::move(screens)}}); }

  // Objects without text are left out, so the empty Search box does not count. Drawing order tells
  // which screen lies on top.
  std::vector<std::string> seen() const {  // texts, in drawing order
    std::vector<std::string> texts;
    for (const Rig::Shown& shown : rig.dump()) {
      if (!shown.text.empty()) texts.push_back(shown.text);
    }
    return texts;
  }

  const Navigator navigator =
      createStackNavigator({{"List", Screen{list, header}}, {"Channel", Screen{channel, header}}},
                           {.initialRouteName = "List", .topBar = true});
  Rig rig;
  Signal<const Action&> actions;
  std::vector<std::string> heard;
  Tree tree{make<AppContainer>({.navigator = navigator,
                                .externalActions = &actions,
                                .onNavigationStateChange =
                                    [this](const Route& previous, const Route& next) {
                                      heard.push_back(describe(previous) + " -> " + describe(next));
                                    },
                                .wrap = onLayer}),
            rig.engine().root().ref(), "App"};
};

using Texts = std::vector<std::string>;

TEST_F(AppContainerTest, AScreenLiesOverTheOthersUntilItLeadsBack) {
  rig.step();
  rig.find("Search").set(Text = "typed");
  EXPECT_EQ(seen(), (Texts{"typed", "Open", "List"}));
  rig.tap(*rig.findText("Open"));
  // The second tap comes from a screen that is no longer the active one and must not push again:
  // heard holds one step there and one back.
  rig.tap(*rig.findText("Open"));  // twice, before it has gone
  rig.advance(0.1);
  // Three texts of List (typed, Open, List) and three of Channel (Channel 7, Channel, <).
  EXPECT_EQ(seen().size(), 6u);  // both, while one moves
  rig.advance(1);
  EXPECT_EQ(seen(), (Texts{"Channel 7", "Channel", "<"}));
  rig.tap(*rig.findText("<"));
  rig.tap(*rig.findText("<"));
  rig.advance(1);
  EXPECT_EQ(seen(), (Texts{"typed", "Open", "List"}));
  EXPECT_EQ(heard, (Texts{"List -> List Channel:7", "List Channel:7 -> List"}));
}

TEST_F(AppContainerTest, ActionsFromOutsideReachItAtAnyTime) {
  // No frame has passed since mounting, and none passes between the two; the second push builds on
  // the first.
  actions.fire({ActionKind::Push, {{"Channel", {{"id", "1"}}}}});
  actions.fire({ActionKind::Push, {{"Channel", {{"id", "2"}}}}});
  rig.advance(1);
  EXPECT_EQ(seen(), (Texts{"Channel 2", "Channel", "<"}));
  actions.fire({ActionKind::GoBack});
  actions.fire({ActionKind::Push, {{"Channel", {{"id", "3"}}}}});  // another screen, though of the same name and place
  rig.advance(1);
  EXPECT_EQ(seen(), (Texts{"Channel 3", "Channel", "<"}));
  // Where Navigator::after answers null for an unknown name, the container throws, and the error
  // comes out of fire.
  EXPECT_THROW(actions.fire({ActionKind::Push, {{"Nowhere"}}}), Error);
}

TEST_F(AppContainerTest, WhatIsReplacedStaysInSightUntilTheNewScreenHasCome) {
  actions.fire({ActionKind::Reset, {{"Channel", {{"id", "1"}}}}});
  rig.advance(0.1);
  // The replaced screen is drawn first, so it lies beneath the one that is coming in.
  EXPECT_EQ(seen(), (Texts{"Open", "List", "Channel 1", "Channel"}));
  rig.advance(1);
  EXPECT_EQ(seen(), (Texts{"Channel 1", "Channel"}));
}

// A modal stack whose screens differ in what becomes of those beneath them (hidden, shaded or
// still in use) and in whether they move.
class StackViewTest : public testing::Test {
 protected:
  // The label keeps just the pointer to name, so it has to outlive the navigator; string literals
  // do.
  static std::pair<std::string, Destination> named(const char* name, Below below, bool moves = true) {
    const auto label = [name](const Navigation&) { return TextLabel({Size = WHOLE, Text = name}); };
    return {name, Screen{.render = label, .below = below, .moves = moves}};
  }
  static Element onLayer(Element screens) { return ScreenLayer({}, {{"Screens", std::move(screens)}}); }
  // The default second is enough for a transition to finish. Tests pass less to look while it is
  // under way.
  void go(const Action& action, double seconds = 1) {
    actions.fire(action);
    rig.advance(seconds);
  }
  double shade(const char* overlay) const { return rig.find(overlay).get(BackgroundTransparency); }

  const Navigator pages =
      createStackNavigator({named("Page", Below::Hidden), named("Sheet", Below::Shaded), named("Panel", Below::InUse),
                            named("Next", Below::Hidden), named("Still", Below::Hidden, false)},
                           {.initialRouteName = "Page", .modal = true, .overlayTransparency = 0.3});
  Rig rig;
  Signal<const Action&> actions;
  Tree tree{make<AppContainer>({.navigator = pages, .externalActions = &actions, .wrap = onLayer}),
            rig.engine().root().ref(), "App"};
};

// Next hides what is below it, but not before it has arrived: after 0.1 seconds Page still shows
// through, after another second neither Page nor the sheet does. The reset makes the second round
// start from Page alone again.
TEST_F(StackViewTest, UnderASheetOneSeesThePageUntilAnotherHasCome) {
  for (const char* const sheet : {"Sheet", "Panel"}) {
    go({ActionKind::Push, {{sheet}}});
    EXPECT_TRUE(rig.findText("Page"));
    go({ActionKind::Push, {{"Next"}}}, 0.1);
    EXPECT_TRUE(rig.findText("Page"));
    rig.advance(1);
    EXPECT_FALSE(rig.findText("Page"));
    EXPECT_FALSE(rig.findText(sheet));
    go({ActionKind::Reset, {{"Page"}}});
  }
}

// Overlay2 belongs to the sheet, the second screen. It must keep its 0.3 at both ends of the
// transition above it, instead of fading along.
TEST_F(StackViewTest, TheShadeUnderASheetStaysWhileAnotherScreenComesAndGoes) {
  go({ActionKind::Push, {{"Sheet"}}});
  EXPECT_DOUBLE_EQ(shade("Overlay2"), 0.3);
  go({ActionKind::Push, {{"Next"}}}, 0.1);
  EXPECT_DOUBLE_EQ(shade("Overlay2"), 0.3);
  rig.advance(1);
  go({ActionKind::GoBack}, 0.1);
  EXPECT_DOUBLE_EQ(shade("Overlay2"), 0.3);
}

// With 0.05 seconds per step a moving screen is still on its way, so Page remains visible under
// Next but not under Still.
TEST_F(StackViewTest, WhatDoesNotMoveIsThereAndGoneAtOnce) {
  go({ActionKind::Push, {{"Still"}}}, 0.05);
  EXPECT_FALSE(rig.findText("Page"));
  go({ActionKind::GoBack}, 0.05);
  EXPECT_FALSE(rig.findText("Still"));
  go({ActionKind::Push, {{"Next"}}}, 0.05);
  EXPECT_TRUE(rig.findText("Page"));
  go({ActionKind::Push, {{"Still"}}}, 0.05);  // while the other one is still coming
  EXPECT_FALSE(rig.findText("Next"));
  // Still must also stand at the very origin, without taking over an offset from the transition it
  // cut short.
  EXPECT_EQ(rig.findText("Still")->get(PositionOnScreen), Vector2());
  // Sheet moves in, but it is the leaving screen that counts here: Still goes at once.
  go({ActionKind::Reset, {{"Page"}, {"Sheet"}}}, 0.05);
  EXPECT_FALSE(rig.findText("Still"));
}

// Games does not exist until it is visited. Leaving Home merely hides it, so the text typed there
// is found again on return, although no property holds it.
TEST(SwitchView, APlaceIsMadeAtItsFirstVisitAndStaysAsItWasLeft) {
  Rig rig;
  const auto note = [](const Navigation&) { return TextBox({Size = Length2(1, 0, 1, 0)}); };
  const Navigator tabs = createSwitchNavigator({{"Home", Screen{note}}, {"Games", Screen{note}}}, "Home");
  Signal<const Action&> actions;
  const Tree tree(make<AppContainer>({.navigator = tabs, .externalActions = &actions}), rig.engine().root().ref(),
                  "App");
  rig.find("Home/Screen").set(Text = "typed");
  EXPECT_EQ(rig.engine().root().findBelow("Games"), nullptr);
  actions.fire({ActionKind::Navigate, {{"Games"}}});
  rig.step();
  EXPECT_FALSE(rig.find("Home").get(Visible));
  EXPECT_TRUE(rig.find("Games").get(Visible));
  actions.fire({ActionKind::GoBack});
  rig.step();
  EXPECT_TRUE(rig.find("Home").get(Visible));
  EXPECT_EQ(rig.find("Home/Screen").get(Text), "typed");
}

}  // namespace
