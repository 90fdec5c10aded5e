#include "shell/friends/slices.h"

#include "shell/friends/actions.h"
#include "shell/screens/actions.h"

namespace shell {

namespace {

Friends set(Friends friends, const actions::SetFriends& action) {
  if (friends.latest && *friends.latest == action.friends) return friends;
  friends.latest = share(action.friends);
  if (!friends.shown) friends.shown = friends.latest;
  return friends;
}

template <class Action>
Friends showLatest(Friends friends, const Action&) {
  friends.shown = friends.latest;
  return friends;
}

}  // namespace

const kelta::Slice<Friends> slices::Friends{
    "Friends", {}, set, showLatest<actions::SelectTab>, showLatest<actions::ShowLatestFriends>};

}  // namespace shell
