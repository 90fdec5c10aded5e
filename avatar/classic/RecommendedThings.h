#pragma once

#include <vector>

#include "avatar/pages/Category.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct RecommendedThingsProps {
  PagePlace place = {};  // whose things they fit
  double width = 0;
  bool hasOwn = true;  // the user has some already
  // From the store.
  bool hasShop = true;  // a television has none
  std::vector<ItemId> items = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool operator==(const RecommendedThingsProps&) const = default;
};

// What the catalog has of a kind, for the end of the user's own things. Who has none is only led there.
class RecommendedThings : public vuxel::Component<RecommendedThingsProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderShopButton(const char* label, const Attributes& place) const;
  void open(const std::string& path) const;
};

}  // namespace avatar
