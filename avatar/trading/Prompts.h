#pragma once

#include "avatar/trading/BuyItem.h"
#include "engine/Tasks.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct PurchasePromptProps {
  Shared<Offer> offer = {};
  // From the store.
  Shared<CatalogItem> item = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;  // of the purchase
  bool operator==(const PurchasePromptProps&) const = default;
};

struct PurchasePromptState {
  bool isWornAtOnce = false;
  bool operator==(const PurchasePromptState&) const = default;
};

// Asks before something is bought, and waits for the answer of the shop.
class PurchasePrompt : public vuxel::Component<PurchasePromptProps, PurchasePromptState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  Promise<Done> buy();

  const double _cameAt = engine::now();
};

struct ShortfallPromptProps {
  double balance = 0;  // from the store
  bool operator==(const ShortfallPromptProps&) const = default;
};

// The price is more than the user has.
class ShortfallPrompt : public vuxel::Component<ShortfallPromptProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
};

}  // namespace avatar
