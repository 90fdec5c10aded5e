#include "app/friends/JoinableFriendsList.h"

#include "app/friends/JoinableFriendEntry.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/friends.h"
#include "widgets/frames/Line.h"

namespace app {

using namespace vuxel;

void JoinableFriendsList::mapState(const kelta::State& store, Props& props) {
  props.friends = friendsInGame(store, props.universeId);
}

Element JoinableFriendsList::render() {
  constexpr double LEFT = JoinableFriendEntry::NAME_LEFT;
  Children rows;
  for (const Shared<User>& user : _friends) {
    if (!rows.empty()) {
      const Element line = widgets::Line({Position = {LEFT, 0}, Size = {WHOLE - LEFT, 1}});
      rows.push_back({"Above " + user->id, Frame({Size = {WHOLE, 1}}, {{"Line", line}})});
    }
    rows.push_back({user->id, make<JoinableFriendEntry>({.user = user, .universeId = props.universeId})});
  }
  return ScrollingFrame({Size = {WHOLE, 0}, FitContent = Axis::Y, MaxSize = {10000, props.maxHeight},
                         FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0, Layout = Arrange::List,
                         BackgroundColor = theme().BackgroundUIDefault},
                        std::move(rows));
}

}  // namespace app
