#pragma once

#include <string>
#include <vector>

#include "chat/groups/limits.h"
#include "common/users/slices.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct FriendPickerProps {
  std::vector<UserId> chosen = {};  // whoever shows the picker keeps this, in the order of choice
  std::size_t maxCount = 0;
  std::size_t groupLimit = MAX_PARTICIPANT_COUNT;  // with those who are in it
  std::vector<UserId> leftOut = {};                // friends who can't be chosen
  Callback<void(std::vector<UserId> chosen)> onChosen = {};
  // From the store.
  UserMap users = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;  // of fetching the friends
  bool operator==(const FriendPickerProps&) const = default;
};

struct FriendPickerState {
  std::string searchText = {};
  int searches = 0;    // that have ended with a choice
  bool isLow = false;  // a turned phone with its keyboard up
  bool operator==(const FriendPickerState&) const = default;
};

// Who shall be in a conversation: the chosen ones above, and below all friends with a search among them.
class FriendPicker : public vuxel::Component<FriendPickerProps, FriendPickerState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override { list(props); }
  void didMount() override { run(fetch()); }
  void willUpdate(const Props& next) override { list(next); }
  vuxel::Element render() override;

  Promise<Done> fetch();
  void list(const Props& now);
  std::vector<Shared<User>> found() const;
  void choose(const UserId& userId);  // or no longer
  const Callback<void(const UserId&)> _choose = [this](const UserId& userId) { choose(userId); };

  const ObjectRef _search = ObjectRef::slot();
  std::vector<UserId> _chosen;  // also by the taps of this frame

  // Friends keep their places while one looks for somebody, also when they go online or away. New ones come last.
  std::vector<UserId> _friends;
};

}  // namespace chat
