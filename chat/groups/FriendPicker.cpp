#include "chat/groups/FriendPicker.h"

#include <algorithm>

#include "base/Text.h"
#include "chat/elements/NoResults.h"
#include "chat/elements/PersonEntry.h"
#include "chat/elements/TextInputEntry.h"
#include "chat/groups/ChosenFriends.h"
#include "chat/records/actions.h"
#include "chat/records/display.h"
#include "chat/records/slices.h"
#include "common/account/slices.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/friends.h"
#include "common/users/thunks.h"
#include "widgets/frames/ScrollingFrameWithExternalScrollBar.h"
#include "widgets/loading/LoadingIndicator.h"
#include "widgets/loading/RetryButton.h"

namespace chat {

using namespace vuxel;

namespace {

bool contains(const std::vector<UserId>& ids, const UserId& id) { return std::ranges::find(ids, id) != ids.end(); }

}  // namespace

void FriendPicker::mapState(const kelta::State& store, Props& props) {
  props.users = store[slices::Users];
  props.status = friendsStatus(store);
}

Promise<Done> FriendPicker::fetch() {
  const UserId localUser = service<kelta::Store>().state()[slices::LocalUserId];
  co_await ::thunks::ApiFetchUsersFriends(service<Session>(), localUser, {});
  co_return Done{};
}

void FriendPicker::list(const Props& now) {
  _chosen = now.chosen;
  const UserId localUser = service<kelta::Store>().state()[slices::LocalUserId];
  std::vector<Shared<User>> friends;
  for (const auto& [id, user] : now.users) {
    if (user->isFriend == true && id != localUser && !contains(now.leftOut, id)) friends.push_back(user);
  }
  friends = sortedByPresence(std::move(friends));
  std::erase_if(_friends, [&](const UserId& id) {
    return std::ranges::none_of(friends, [&](const Shared<User>& user) { return user->id == id; });
  });
  for (const Shared<User>& user : friends) {
    if (!contains(_friends, user->id)) _friends.push_back(user->id);
  }
}

// Those in whose name the search text comes first stand first.
std::vector<Shared<User>> FriendPicker::found() const {
  const std::string wanted = lowered(state.searchText);
  const kelta::State store = service<kelta::Store>().state();
  std::vector<std::pair<std::size_t, Shared<User>>> all;
  for (const UserId& id : _friends) {
    const Shared<User> user = props.users.get(id);
    const std::size_t place = lowered(user->name + getDisplayAlias(store, id)).find(wanted);
    if (place != std::string::npos) all.emplace_back(place, user);
  }
  std::ranges::stable_sort(all, {}, &std::pair<std::size_t, Shared<User>>::first);
  std::vector<Shared<User>> users;
  for (auto& [place, user] : all) users.push_back(std::move(user));
  return users;
}

void FriendPicker::choose(const UserId& userId) {
  std::vector<UserId> chosen = _chosen;
  if (std::erase(chosen, userId) == 0) chosen.push_back(userId);
  setState([](FriendPickerState& now) {
    now.searchText.clear();
    ++now.searches;
  });
  if (chosen.size() > props.maxCount) {  // below the faces: one of them has to go
    ToastModel toast = tooManyPeople(props.groupLimit);
    if (_search) toast.top = _search->get(PositionOnScreen).y;
    return dispatch(actions::ShowToast{std::move(toast)});
  }
  _chosen = chosen;
  props.onChosen(std::move(chosen));
}

Element FriendPicker::render() {
  ChosenFriendsProps chosen{.maxCount = props.maxCount, .onActivated = _choose};
  for (const UserId& id : props.chosen) chosen.friends.push_back(props.users.get(id));
  // A choice ends the search: the next one begins in a new, empty line.
  const Element search = make<TextInputEntry>(
      {.icon = "kvrasset://textures/ui/UniChat/icons/ic-search.png",
       .placeholderText = text("Feature.Friends.Label.SearchFriends"),
       .fill = theme().BackgroundUIDefault,
       .indent = PersonEntry::LEFT,
       .onChanged = [this](const std::string& typed) { setState(&FriendPickerState::searchText, typed); }});
  Children rows;
  for (const Shared<User>& user : found()) {
    const bool isChosen = contains(props.chosen, user->id);
    rows.push_back(
        {user->id, make<PersonEntry>({.user = user,
                                      .icon = isChosen ? "kvrasset://textures/ui/UniChat/graphic/ic-checkbox-on.png"
                                                       : "kvrasset://textures/ui/UniChat/graphic/ic-checkbox.png",
                                      .onActivated = _choose})});
  }
  if (_friends.empty() && props.status != RetrievalStatus::Done) {
    const Attributes place = {At = HALF};
    const Element sign = props.status == RetrievalStatus::Failed
                             ? make<widgets::RetryButton>({.onRetry = [this] { return fetch(); }, .attributes = place})
                             : make<widgets::LoadingIndicator>({.attributes = place});
    rows.push_back({"Missing", Frame({Size = {WHOLE, 2 * PersonEntry::HEIGHT}}, {{"Sign", sign}})});
  } else if (rows.empty()) {  // nobody is called so, or all friends are in the group
    rows.push_back({"NoResults", NoResults()});
  }
  constexpr double SEARCH = TextInputEntry::ROW, CHOSEN = 83, LOW = 250;
  const auto measure = [this](Object& box) { setState(&FriendPickerState::isLow, box.get(SizeOnScreen).y < LOW); };
  const double top = state.isLow ? 0 : CHOSEN;
  return Frame(
      {Size = WHOLE, changed(SizeOnScreen) = measure},
      {{"Chosen", Frame({Size = {WHOLE, CHOSEN}, Visible = !state.isLow}, {{"Friends", ChosenFriends(chosen)}})},
       {"Search", Frame({Position = {0, top}, Size = {WHOLE, SEARCH}, Ref = _search},
                        {{std::to_string(state.searches), search}})},
       {"Friends", make<widgets::ScrollingFrameWithExternalScrollBar>(
                       {.attributes = {Position = {0, top + SEARCH}, Size = {WHOLE, WHOLE - (top + SEARCH)}},
                        .children = std::move(rows)})}});
}

}  // namespace chat
