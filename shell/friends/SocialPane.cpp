#include "shell/friends/SocialPane.h"

#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "packages/gamepad/Section.h"
#include "packages/gamepad/SelectionList.h"
#include "shell/elements/Spinner.h"
#include "shell/friends/FriendCard.h"
#include "shell/friends/askAboutFriend.h"
#include "shell/friends/slices.h"
#include "shell/look/Look.h"

namespace shell {

using namespace vuxel;

void SocialPane::mapState(const kelta::State& store, Props& props) { props.friends = store[slices::Friends].latest; }

Element SocialPane::grid(const FriendList& friends) {
  constexpr double FRAME = 8;
  const auto card = [this, friends](int index) -> Child {
    const Friend& who = friends.at(static_cast<std::size_t>(index));
    return {who.key(),
            make<FriendCard>({.who = who, .onPress = [this, who] { run(askAboutFriend(service<Session>(), who)); }})};
  };
  return make<gamepad::SelectionList>(
      {.count = static_cast<int>(friends.size()),
       .item = card,
       .cell = {446, 114},
       .gap = {50, 10},
       .padding = {FRAME, FRAME},
       .direction = Axis::X,
       .across = 5,
       .follow = gamepad::Follow::Middle,
       .attributes = {Position = {-FRAME, 33 - FRAME}, Size = {WHOLE + 2 * FRAME, 610 + 2 * FRAME}}});
}

Element SocialPane::render() {
  if (!props.friends) return make<Spinner>({});
  const Element nobody = Frame(
      {Size = WHOLE},
      {{"Icon",
        ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/FriendsIcon@1080.png", Size = 256, At = {HALF, 100}})},
       {"Text", TextLabel({look(type::DESCRIPTION, colors::TEXT), Text = text("Shell.NoFriendsPhrase"), TextWrap = true,
                           TextYAlignment = Align::Start, Size = {500, 140}, At = {HALF, 388}})}});
  return make<gamepad::Section>({.isFocused = props.isFocused,
                                 .children = {{"Friends", props.friends->empty() ? nobody : grid(*props.friends)}}});
}

}  // namespace shell
