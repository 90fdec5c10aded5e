#pragma once

#include "avatar/trading/BuyItem.h"
#include "packages/vuxel/Component.h"
#include "packages/vuxel/Pointer.h"

namespace avatar {

struct BuyButtonProps {
  ItemId item = {};
  double width = 0;
  // From the store.
  Shared<CatalogItem> known = {};
  Shared<Offer> offer = {};  // null: nobody sells it
  std::optional<double> balance = {};
  bool isLoading = false;
  bool hasFailed = false;  // to ask who sells it, and for how much
  bool operator==(const BuyButtonProps&) const = default;
};

struct BuyButtonState {
  bool isAsking = false;  // the site, before it asks the user
  bool operator==(const BuyButtonState&) const = default;
};

// The one thing that can be done with a thing of the catalog: buy it at its price, get it, or go and wear what one has.
// Where nothing can be done, a tap says why.
class BuyButton : public vuxel::Component<BuyButtonProps, BuyButtonState> {
 public:
  static constexpr double HEIGHT = 44;
  static void mapState(const kelta::State& store, Props& props);

 private:
  enum class Way { Blocked, Customize, Buy };
  void didMount() override { fetchBalance(); }
  Way way() const;
  bool isLoading() const { return props.isLoading || state.isAsking; }
  void fetchBalance();
  void activate();
  Promise<Done> buy();
  void customize() const;
  void explain();
  vuxel::Element render() override;

  vuxel::Pointer _pointer{*this};
};

}  // namespace avatar
