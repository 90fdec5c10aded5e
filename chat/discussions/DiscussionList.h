#pragma once

#include <vector>

#include "chat/discussions/slices.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct DiscussionListProps {  // from the store
  std::vector<Shared<Discussion>> discussions = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool operator==(const DiscussionListProps&) const = default;
};

// The discussions of the person's groups, each with its channels.
class DiscussionList : public vuxel::Component<DiscussionListProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderContent();
  Promise<Done> fetch();
};

}  // namespace chat
