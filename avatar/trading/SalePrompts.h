#pragma once

#include <optional>

#include "base/Arguments.h"
#include "common/Ids.h"
#include "common/catalog/Resale.h"
#include "common/http/PerformFetch.h"
#include "packages/vuxel/Component.h"

namespace avatar {

struct SaleArguments : Arguments {  // one of the user's copies of a limited thing
  AssetId item = {};
  std::string userAssetId = {};
};

struct SellPromptProps {
  Shared<SaleArguments> asked = {};
  // From the store.
  std::optional<MarketplaceFee> fee = {};
  std::optional<double> averagePrice = {};
  RetrievalStatus feeStatus = RetrievalStatus::NotStarted, status = RetrievalStatus::NotStarted;  // of the sale
  bool operator==(const SellPromptProps&) const = default;
};

struct SellPromptState {
  std::string price = {};  // digits
  bool operator==(const SellPromptState&) const = default;
};

// Asks for the price of a copy that shall be sold, and says what the seller gets of it.
class SellPrompt : public vuxel::Component<SellPromptProps, SellPromptState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override;
  vuxel::Element render() override;
  vuxel::Element renderPrice();
  double price() const;
  void type(Object& box);
  Promise<Done> sell();
};

struct TakeOffSalePromptProps {
  Shared<SaleArguments> asked = {};
  RetrievalStatus status = RetrievalStatus::NotStarted;  // from the store
  bool operator==(const TakeOffSalePromptProps&) const = default;
};

class TakeOffSalePrompt : public vuxel::Component<TakeOffSalePromptProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  Promise<Done> takeOff();
};

}  // namespace avatar
