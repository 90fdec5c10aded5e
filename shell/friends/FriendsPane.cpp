#include <algorithm>

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "engine/Tasks.h"
#include "packages/gamepad/Section.h"
#include "packages/gamepad/SelectionList.h"
#include "shell/elements/ButtonHint.h"
#include "shell/elements/CategoryMenu.h"
#include "shell/elements/Spinner.h"
#include "shell/friends/FriendCard.h"
#include "shell/friends/askAboutFriend.h"
#include "shell/friends/slices.h"
#include "shell/look/isOnConsole.h"
#include "shell/look/sounds.h"
#include "shell/panels/messages.h"
#include "shell/pictures/Picture.h"
#include "shell/screens/PaneRegistration.h"

namespace shell {

using namespace vuxel;

namespace {

enum Category { Online, All };

struct FriendsPaneProps {
  PaneProps pane = {};
  Shared<FriendList> friends = {};  // from the store
  bool operator==(const FriendsPaneProps&) const = default;
};

struct FriendsPaneState {
  int category = Online;
  bool isInList = false;            // else the gamepad is on the categories
  std::array<int, 2> current = {};  // in each list the friend that it was on last
  int start = 0;                    // where it entered the list
  int visit = 0;                    // each begins at the top of a new list
  bool operator==(const FriendsPaneState&) const = default;
};

// Who is online, or everybody, and beside them the chosen one from head to toe.
class FriendsPane : public Component<FriendsPaneProps, FriendsPaneState> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.friends = store[slices::Friends].shown; }

 private:
  void didUpdate(const Props& previous, const FriendsPaneState&) override {
    if (previous.pane.isSelected && !props.pane.isSelected)
      setState([](FriendsPaneState& now) { now = {.visit = now.visit + 1}; });
    if (state.isInList && shown().empty()) setState(&FriendsPaneState::isInList, false);  // all have gone
  }

  FriendList shown() const {
    FriendList friends = props.friends ? *props.friends : FriendList();
    if (state.category == Online) std::erase_if(friends, [](const Friend& one) { return !one.isOnline(); });
    return friends;
  }
  void choose(int category) {
    if (category == state.category) return;
    setState([category](FriendsPaneState& now) {
      now.category = category;
      now.start = now.current.at(category);
    });
  }
  void enter() {
    play(Sound::OverlayOpen);
    setState(&FriendsPaneState::isInList, true);
  }
  void leave() {
    play(Sound::PopUp);
    setState(&FriendsPaneState::isInList, false);
  }

  static Element nobody(const std::string& words) {
    return Frame({Size = {LIST_WIDTH + 160, 500}},
                 {{"Icon", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/FriendsIcon@1080.png", Size = 256,
                                       At = {HALF, 0}})},
                  {"Text", TextLabel({look(type::DESCRIPTION, colors::TEXT), Text = words, TextWrap = true,
                                      TextYAlignment = Align::Start, Position = {0, 276}, Size = {WHOLE, 200}})}});
  }

  Element list(const FriendList& friends) {
    const auto card = [this, friends](int index) -> Child {
      const Friend& who = friends.at(index);
      return {who.key(), make<FriendCard>({.who = who,
                                           .isCurrent = state.isInList && index == state.current.at(state.category),
                                           .onPress = [this, who] { run(askAboutFriend(service<Session>(), who)); }})};
    };
    return make<gamepad::Section>(
        {.isFocused = state.isInList,
         .keys = {{KeyCode::ButtonB, [this] { leave(); }}},
         .leads = {{Direction::Left, [this] { leave(); }}},
         .start = _selected,
         .attributes = {Position = {-ROUND, -ROUND}, Size = {LIST_WIDTH + 2 * ROUND, LIST_HEIGHT}},
         .children = {{"List", make<gamepad::SelectionList>({.count = static_cast<int>(friends.size()),
                                                             .item = card,
                                                             .cell = {LIST_WIDTH, 120},
                                                             .gap = {0, 20},
                                                             .padding = {ROUND, ROUND},
                                                             .across = 1,
                                                             .margins = {140, 90},
                                                             .start = state.start,
                                                             .selected = _selected,
                                                             .onSelect = [this](int index) {
                                                               setState([index](FriendsPaneState& now) {
                                                                 now.current.at(now.category) = index;
                                                               });
                                                             }})}}});
  }

  Element content(const FriendList& friends) {
    if (!props.friends) return Frame({Size = {LIST_WIDTH, LIST_HEIGHT}}, {{"Spinner", make<Spinner>({})}});
    if (friends.empty())
      return nobody(text(state.category == Online ? "Shell.NoFriendsOnlinePhrase" : "Shell.PlayAndMakeFriendsPhrase"));
    const Friend& chosen = friends.at(std::min<std::size_t>(state.current.at(state.category), friends.size() - 1));
    const bool hasFigure = state.isInList && !chosen.userId.empty();
    return Fragment(
        {{"List" + std::to_string(state.category), list(friends)},
         {"Figure", hasFigure ? make<Picture>({.picture = {PictureKind::Figure, chosen.userId},
                                               .attributes = {Position = {LIST_WIDTH + 101, 0}, Size = 680}})
                              : nothing}});
  }

  Element render() override {
    constexpr double LEFT = 58, TOP = 23, LISTS = 440;
    const FriendList friends = shown();
    const std::string visit = std::to_string(state.visit);
    return Frame(
        {Position = {LEFT, TOP}, Size = {WHOLE - LEFT, WHOLE - TOP}},
        {{"Categories", make<CategoryMenu>({.names = {text("Shell.OnlineWord"), text("Shell.AllWord")},
                                            .chosen = state.category,
                                            .isFocused = !state.isInList,
                                            .onChoose = [this](int category) { choose(category); },
                                            .onEnter = friends.empty() ? Callback<void()>() : _enter})},
         {"Friends", Frame({Position = {LISTS, 0}, Size = {WHOLE - LISTS, WHOLE}}, {{visit, content(friends)}})}});
  }

  static constexpr double LIST_WIDTH = 440, LIST_HEIGHT = 770, ROUND = 10;  // the frame of the selected one has room
  const ObjectRef _selected = ObjectRef::slot();
  const Callback<void()> _enter = [this] { enter(); };
};

Promise<Done> showParty(Session& session) {
  struct Window {
    Busy opening;
  };
  const auto turn = engine::local<Window>().opening.enter();  // a second one would fail
  if (!turn) co_return Done{};
  const auto bridge = engine::current().host().console.bridge;
  if (!isOnConsole()) {
    co_await tell(session.store, messages::NOT_IN_TOOL);
  } else if (!bridge || !(co_await bridge->showParty().outcome()).isSuccess()) {
    co_await tell(session.store, messages::PARTY_WINDOW);
  }
  co_return Done{};
}

const PaneRegistration FRIENDS_PANE{
    HubTab::Friends,
    {.make = [](const PaneProps& props) { return make<FriendsPane>({.pane = props}); },
     .reportName = "SocialPane",
     .hint =
         [] {
           return make<ButtonHint>({.text = text("Shell.StartPartyPhrase"),
                                    .onPress = [session = context<Session*>()] { (void)showParty(*session); },
                                    .attributes = {At = WHOLE}});
         }}};

}  // namespace

}  // namespace shell
