#pragma once

#include <string>
#include <vector>

#include "chat/discussions/slices.h"
#include "common/http/PerformFetch.h"
#include "common/users/User.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct MemberListProps {
  GroupId groupId = {};
  // From the store.
  struct Section {
    Role role;
    std::vector<Shared<User>> members;
    std::size_t strangerCount = 0;  // of others, whom nobody here knows
    bool operator==(const Section&) const = default;
  };
  std::vector<Section> sections = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;  // of fetching them
  bool operator==(const MemberListProps&) const = default;
};

struct MemberListState {
  std::string searchText = {};
  bool operator==(const MemberListState&) const = default;
};

// A group's members by their roles.
class MemberList : public vuxel::Component<MemberListProps, MemberListState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element renderMembers();
  Promise<Done> fetch() const;
};

}  // namespace chat
