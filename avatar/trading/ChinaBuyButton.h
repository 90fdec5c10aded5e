#pragma once

#include <optional>

#include "base/Shared.h"
#include "common/catalog/CatalogItem.h"
#include "common/http/Fetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

namespace thunks {
// Whether the user has a bundle's product already, or can buy it.
extern const Fetch<Done(Session&, std::string productId, BundleId)> GetIsPurchasable;
}  // namespace thunks

struct ChinaBuyButtonProps {
  BundleId bundle = {};
  Attributes attributes = {};  // at least its size
  // From the store.
  Shared<CatalogItem> known = {};
  std::optional<double> balance = {};
  bool isChecked = false;  // the site has said whether it can be bought
  bool isBuying = false;
  bool operator==(const ChinaBuyButtonProps&) const = default;
};

// Buys a bundle at its price, without a question, as the edition for China does.
class ChinaBuyButton : public vuxel::Component<ChinaBuyButtonProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;
  Promise<Done> check() const;
  bool canBuy() const;
  void buy() const;
};

}  // namespace avatar
