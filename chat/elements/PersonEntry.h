#pragma once

#include <string>

#include "base/Shared.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct PersonEntryProps {
  Shared<User> user = {};
  std::string icon = {};  // at the end of the row
  Callback<void(const UserId&)> onActivated = {};
  std::string alias = {};  // from the store
  bool operator==(const PersonEntryProps&) const = default;
};

// A row of a list of people: the face, the names and where the person is.
class PersonEntry : public vuxel::Component<PersonEntryProps> {
 public:
  static constexpr double HEIGHT = 56;
  static constexpr double LEFT = 60;  // of the names
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace chat
