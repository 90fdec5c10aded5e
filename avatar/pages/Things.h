#pragma once

#include <algorithm>
#include <set>
#include <vector>

#include "avatar/pages/Category.h"
#include "common/catalog/ItemId.h"
#include "common/http/PerformFetch.h"
#include "common/reports/events.h"

class Session;

// What a page of the running editor lists, by touch and on a television.
namespace avatar {

struct Things {
  std::vector<ItemId> items = {};
  std::vector<ItemId> worn = {};  // of that kind, whether they are listed or not
  std::set<AssetId> lost = {};    // that were the user's
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool hasMore = false;
  bool operator==(const Things&) const = default;

  static Things of(const kelta::State& state, PagePlace place);
  bool isWorn(const ItemId& item) const { return std::ranges::find(worn, item) != worn.end(); }
  bool isMissing() const { return status == RetrievalStatus::NotStarted || status == RetrievalStatus::Failed; }
};

namespace thunks {
Promise<Done> FetchThings(Session& session, PagePlace place);                                    // the next of them
void ToggleThing(Session& session, events::Stream stream, PagePlace place, const ItemId& item);  // for a tap
}  // namespace thunks

// Things that one takes off stay where they are, and those that one puts on don't jump to the front, as long as the
// page is open. What is not the user's any more goes.
class SteadyThings {
 public:
  const std::vector<ItemId>& follow(PagePlace place, const Things& now);

 private:
  std::vector<ItemId> _shown;
};

}  // namespace avatar
