#pragma once

#include <set>
#include <string>

#include "base/Shared.h"
#include "common/catalog/CatalogItem.h"
#include "common/catalog/Resale.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct SellPageProps {
  AssetId item = {};
  // From the store.
  Shared<CatalogItem> known = {};
  Shared<Resale> resale = {};
  std::set<std::string> changing = {};  // copies whose price is on its way to the site
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool operator==(const SellPageProps&) const = default;
};

// The user's copies of a limited thing: those that are on sale, and those that could be.
class SellPage : public vuxel::Component<SellPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderThing();
  vuxel::Element renderCopies();
  vuxel::Element renderRow(const AssetCopy& copy, const vuxel::Element& content);
};

}  // namespace avatar
