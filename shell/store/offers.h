#pragma once

#include <string>
#include <vector>

#include "engine/host/Console.h"

namespace shell {

struct TokkaOffer {  // of the console's store: Tokka for money
  std::string productId, name;
  std::string price;  // "$4.99"
  double amount = 0;
  int percentMore = 0;  // for each unit of money, than with the dearest
  bool operator==(const TokkaOffer&) const = default;
};

std::vector<TokkaOffer> offersOf(const std::vector<engine::ConsoleProduct>& products);  // the smallest amount first

std::vector<engine::ConsoleProduct> sampleProducts();  // where there is no console's store

}  // namespace shell
