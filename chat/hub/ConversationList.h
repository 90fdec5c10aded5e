#pragma once

#include <map>
#include <string>
#include <vector>

#include "chat/records/slices.h"
#include "packages/vuxel/Component.h"

namespace chat {

struct ConversationListProps {
  std::string searchText = {};  // only those whose title holds it
  Callback<vuxel::Element(const Shared<Conversation>&)> renderRow = {};
  double rowHeight = 0;
  bool keepsPlaces = false;  // whatever is said in the meantime
  // From the store.
  ConversationMap conversations = {};
  bool isComplete = false, isConnected = true;
  bool lacksFriends = false;  // to whom nobody has written yet: the site has not said who they are
  bool operator==(const ConversationListProps&) const = default;
};

struct ConversationListState {
  Vector2 window = {};
  bool hasFailed = false;  // the last attempt to load more: the person tries again
  bool operator==(const ConversationListState&) const = default;
};

// The conversations, the latest first. It loads more as its end comes near. Whoever has scrolled down keeps the rows
// before them where they are while others move to the top.
class ConversationList : public vuxel::Component<ConversationListProps, ConversationListState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void init() override { arrange(props); }
  void willUpdate(const Props& next) override;
  void didUpdate(const Props& previous, const ConversationListState&) override;
  vuxel::Element render() override;
  void arrange(const Props& now);
  Promise<Done> loadMore();
  vuxel::Element renderEnd();

  using Rows = std::vector<Shared<Conversation>>;
  double wayOf(const Rows& before) const;  // of the rows in sight, downwards

  Rows _shown;
  const ObjectRef _content = ObjectRef::slot();
  double _way = 0;                                // still to be followed
  std::map<ConversationId, std::size_t> _places;  // at which they stood when they came
};

}  // namespace chat
