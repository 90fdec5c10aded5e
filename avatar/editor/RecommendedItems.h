#pragma once

#include <vector>

#include "avatar/pages/Category.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct RecommendedItemsProps {
  PagePlace place = {};  // of the editor's page that they fit
  double width = 0;
  // From the store.
  std::vector<ItemId> items = {};
  std::size_t ownedCount = 0;  // of them
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool operator==(const RecommendedItemsProps&) const = default;
};

// Below the user's own things: what the catalog has of the kind, and the way there.
class RecommendedItems : public vuxel::Component<RecommendedItemsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  vuxel::Element renderCards();

  const Category& category() const { return categoryAt(PageTable::Redesigned, props.place); }
  Promise<Done> fetch() const;
  void open(std::size_t index) const;
  void shop() const;
};

}  // namespace avatar
