#pragma once

#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace app {

struct AddFriendsButtonProps {
  bool hasNoFriend = false;
  double screenWidth = 0;  // from the store
  bool operator==(const AddFriendsButtonProps&) const = default;
};

// Leads to the host's friend finder: a narrow column beside a list of friends, or in place of the list with a word on
// what friends are good for.
class AddFriendsButton : public vuxel::Component<AddFriendsButtonProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderInvitation();
  void open() const;
  vuxel::Pointer _pointer{*this};
};

}  // namespace app
