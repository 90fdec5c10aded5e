#include <gtest/gtest.h>

#include "engine/Rig.h"
#include "engine/input/Selection.h"
#include "packages/gamepad/ButtonListener.h"
#include "packages/gamepad/Section.h"
#include "packages/vuxel/Tree.h"

namespace {

using namespace vuxel;
using gamepad::Section;

struct HubState {
  int tab = 0;
  bool isInPane = false, isInList = false, hasBar = false;
  int friends = 0;
  bool operator==(const HubState&) const = default;
};
struct HubProps {
  bool operator==(const HubProps&) const = default;
};
HubState* seen = nullptr;
std::function<void(std::function<void(HubState&)>)> change;

// A dock of tabs, a pane with a menu and a list, and a side bar over it.
class Hub : public Component<HubProps, HubState> {
  void init() override {
    change = [this](const std::function<void(HubState&)>& how) { setState([&](HubState& s) { how(s); }); };
  }
  const std::array<ObjectRef, 3> _tabs = {ObjectRef::slot(), ObjectRef::slot(), ObjectRef::slot()};
  Element button(const std::string& name, double x, double y, Callback<void()> press = {}, Callback<void()> gained = {},
                 const Attributes& more = {}) {
    return TextButton({more, Name = name, Text = name, Position = {x, y}, Size = {100, 40}, Selectable = true,
                       Activated =
                           [press] {
                             if (press) press();
                           },
                       GainedSelection =
                           [gained] {
                             if (gained) gained();
                           }});
  }
  Element render() override {
    seen = &state;
    Children tabs, cards, entries;
    for (int i = 0; i < 3; ++i) {
      tabs.push_back({"t" + std::to_string(i),
                      button(
                          "tab" + std::to_string(i), 110.0 * i, 0, [this] { setState(&HubState::isInPane, true); },
                          [this, i] { setState(&HubState::tab, i); }, {Ref = _tabs[i]})});
    }
    for (int i = 0; i < state.friends; ++i)
      cards.push_back({"c" + std::to_string(i), button("card" + std::to_string(i), 200, 100 + 50.0 * i,
                                                       [this] { setState(&HubState::hasBar, true); })});
    if (state.hasBar) entries = {{"join", button("join", 400, 100)}, {"view", button("view", 400, 150)}};
    return make<Section>(
        {.isFocused = true,
         .keys = {{KeyCode::ButtonB, [this] { setState(&HubState::isInPane, false); }},
                  {KeyCode::ButtonR1, [this] { setState([](HubState& s) { s.tab = s.tab + 1; }); }}},
         .children = {
             {"dock", make<Section>({.isFocused = !state.isInPane,
                                     .leads = {{Direction::Down, [this] { setState(&HubState::isInPane, true); }}},
                                     .start = _tabs[state.tab],
                                     .children = tabs})},
             {"pane", make<Section>(
                          {.isFocused = state.isInPane && !state.isInList,
                           .leads = {{Direction::Up, [this] { setState(&HubState::isInPane, false); }},
                                     {Direction::Right, [this] { setState(&HubState::isInList, state.friends > 0); }}},
                           .children = {{"menu", button("online", 0, 100)}, {"all", button("all", 0, 150)}}})},
             {"list", make<Section>({.isFocused = state.isInPane && state.isInList && !state.hasBar,
                                     .keys = {{KeyCode::ButtonB, [this] { setState(&HubState::isInList, false); }}},
                                     .leads = {{Direction::Left, [this] { setState(&HubState::isInList, false); }}},
                                     .children = cards})},
             {"bar", make<Section>({.isFocused = state.hasBar,
                                    .keys = {{KeyCode::ButtonB, [this] { setState(&HubState::hasBar, false); }}},
                                    .isModal = true,
                                    .children = entries})}}});
  }
};

TEST(Section, LeadsToOthersAndBack) {
  Rig rig({.viewport = {1920, 1080}});
  Tree tree(ScreenLayer({}, {{"hub", make<Hub>({})}}), rig.engine().root().ref(), "hub");
  const auto selected = [&] {
    rig.step();
    const ObjectRef box = rig.engine().selection().get();
    return box ? box->get(Name) : std::string("none");
  };
  const auto push = [&](KeyCode key) {
    rig.pad(key);
    return selected();
  };
  EXPECT_EQ(selected(), "tab0");
  EXPECT_EQ(push(KeyCode::DPadRight), "tab1");
  EXPECT_EQ(seen->tab, 1);
  EXPECT_EQ(push(KeyCode::DPadDown), "online");
  EXPECT_EQ(push(KeyCode::DPadRight), "online");  // no friends: nothing to enter
  change([](HubState& s) { s.friends = 5; });
  EXPECT_EQ(push(KeyCode::DPadDown), "all");
  EXPECT_EQ(push(KeyCode::DPadRight), "card0");
  EXPECT_EQ(push(KeyCode::DPadDown), "card1");
  EXPECT_EQ(push(KeyCode::DPadDown), "card2");
  EXPECT_EQ(push(KeyCode::ButtonA), "join");
  EXPECT_EQ(push(KeyCode::ButtonR1), "join");  // the bar keeps the bumpers to itself
  EXPECT_EQ(seen->tab, 1);
  EXPECT_EQ(push(KeyCode::DPadDown), "view");
  EXPECT_EQ(push(KeyCode::ButtonB), "card2");  // back to the friend
  EXPECT_EQ(push(KeyCode::ButtonR1), "card2");
  EXPECT_EQ(seen->tab, 2);
  change([](HubState& s) { s.friends = 2; });  // the card is gone: its neighbour
  EXPECT_EQ(selected(), "card1");
  EXPECT_EQ(push(KeyCode::ButtonB), "all");  // the list's B, not the hub's
  EXPECT_EQ(push(KeyCode::ButtonB), "tab2");
}

struct Pane {
  bool isInside = false, hasPlay = true, forgets = false;
  bool operator==(const Pane&) const = default;
};
std::function<void(Pane)> show;

// A column of three with a section inside that is entered by its owner only.
class Screen : public Component<HubProps, Pane> {
  void init() override {
    show = [this](const Pane& next) { setState([&](Pane& now) { now = next; }); };
  }
  Element render() override {
    const auto button = [](const std::string& name, double y, const Attributes& more = {}) {
      return TextButton({more, Text = name, Position = {0, y}, Size = {100, 40}});
    };
    return make<Section>(
        {.keys = {{KeyCode::ButtonB, [](const Input& input) { pressed = "B" + std::to_string(input.gamepad); }}},
         .onInput = [](const Input& input) { pressed = std::string(toText(input.key)); },
         .leads = {{Direction::Up, [] { left = Direction::Up; }}, {Direction::Down, [] { left = Direction::Down; }}},
         .start = _play,
         .forgets = state.forgets,
         .children = {{"first", button("first", 0)},
                      {"play", state.hasPlay ? button("play", 50, {Ref = _play}) : nothing},
                      {"inside", make<Section>({.isFocused = state.isInside,
                                                .attributes = {Position = {0, 100}, Size = {100, 100}},
                                                .children = {{"inner", button("inner", 0)}}})}}});
  }
  const ObjectRef _play = ObjectRef::slot();

 public:
  static inline std::string pressed;
  static inline std::optional<Direction> left;
};

class SectionTest : public testing::Test {
 protected:
  std::string selected() {
    rig.step();
    const ObjectRef box = rig.engine().selection().get();
    return box ? box->get(Name) : "none";
  }
  std::string push(KeyCode key) {
    rig.pad(key, 2);
    return selected();
  }
  Rig rig{{.viewport = {1920, 1080}}};
  Tree tree{ScreenLayer({}, {{"screen", make<Screen>({})}}), rig.engine().root().ref(), "Screen"};
};

TEST_F(SectionTest, BeginsWhereItShallAsSoonAsThatIsThere) {
  EXPECT_EQ(selected(), "play");
  EXPECT_EQ(push(KeyCode::DPadUp), "first");
  show({.hasPlay = false});
  EXPECT_EQ(selected(), "first");
  show({});  // the person has gone on
  EXPECT_EQ(selected(), "first");
  show({.isInside = true, .forgets = true});
  EXPECT_EQ(selected(), "inner");
  show({.hasPlay = false});
  EXPECT_EQ(selected(), "first");
}

TEST_F(SectionTest, OnlyItsOwnerLeadsIntoOneInside) {
  EXPECT_EQ(selected(), "play");
  EXPECT_EQ(push(KeyCode::DPadDown), "play");
  EXPECT_EQ(Screen::left, Direction::Down);
  show({.isInside = true});
  EXPECT_EQ(selected(), "inner");
  Screen::left = {};
  EXPECT_EQ(push(KeyCode::DPadUp), "inner");
  EXPECT_EQ(Screen::left, Direction::Up);  // of the one around: the inner one has nobody to tell
  EXPECT_EQ(push(KeyCode::ButtonB), "inner");
  EXPECT_EQ(Screen::pressed, "B2");
  EXPECT_EQ(push(KeyCode::ButtonY), "inner");
  EXPECT_EQ(Screen::pressed, "ButtonY");
  show({});
  EXPECT_EQ(selected(), "play");
}

TEST(ButtonListener, HearsTheButtonThatItIsGivenNow) {
  Rig rig({.viewport = {400, 300}});
  std::string heard;
  const auto hint = [&heard](KeyCode key) {
    const auto press = [&heard, key] { heard += toText(key); };
    const Element listener = make<gamepad::ButtonListener>({.key = key, .onPress = press});
    return ScreenLayer({}, {{"Section", make<Section>({.children = {{"Hint", listener}}})}});
  };
  Tree tree(hint(KeyCode::ButtonX), rig.engine().root().ref(), "Hints");
  rig.step();
  rig.pad(KeyCode::ButtonX);
  rig.step();
  tree.update(hint(KeyCode::ButtonY));
  rig.step();
  rig.pad(KeyCode::ButtonX);
  rig.pad(KeyCode::ButtonY);
  rig.settle();
  EXPECT_EQ(heard, "ButtonXButtonY");
}

}  // namespace
