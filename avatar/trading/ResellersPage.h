#pragma once

#include "base/Shared.h"
#include "common/catalog/CatalogItem.h"
#include "common/catalog/Resale.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct ResellerCardProps {
  AssetId item = {};
  AssetCopy copy = {};
  double width = 0;
  bool isBuying = false;  // one of them is being bought
  bool operator==(const ResellerCardProps&) const = default;
};

// A copy that somebody sells on.
class ResellerCard : public vuxel::Component<ResellerCardProps> {
 public:
  static double heightIn(double width);

 private:
  vuxel::Element render() override;
  vuxel::Element renderSeller();
};

struct ResellersPageProps {
  AssetId item = {};
  // From the store.
  Shared<Resale> resale = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;
  bool isBuying = false;
  double width = 0;
  bool operator==(const ResellersPageProps&) const = default;
};

// Who sells a limited thing on, the cheapest first.
class ResellersPage : public vuxel::Component<ResellersPageProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { (void)fetch(); }
  vuxel::Element render() override;
  vuxel::Element renderSellers();
  Promise<Done> fetch() const;
  Promise<Done> fetchMore() const;
};

}  // namespace avatar
