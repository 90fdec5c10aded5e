#include "shell/store/offers.h"

#include <algorithm>
#include <cmath>

#include "base/Text.h"

namespace shell {

namespace {

double amountIn(std::string name) {  // "12.500 Tokka", "50 000 Tokka": all digits are one number
  std::erase_if(name, [](char c) { return !isDigit(c); });
  return toNumber<double>(name).value_or(0);
}

double costOf(const std::string& price) {
  constexpr double USUAL = 0.99;
  return toNumber<double>(price).value_or(USUAL);
}

}  // namespace

std::vector<TokkaOffer> offersOf(const std::vector<engine::ConsoleProduct>& products) {
  const auto value = [](const engine::ConsoleProduct& product) {  // for each unit of money
    const double cost = costOf(product.price);
    return cost > 0 ? amountIn(product.name) / cost : 0;
  };
  double least = 0;
  for (const auto& product : products) {
    if (const double one = value(product); one > 0 && (least == 0 || one < least)) least = one;
  }
  std::vector<TokkaOffer> offers;
  for (const auto& product : products) {
    const double more = least > 0 ? std::floor((value(product) / least - 1) * 100) : 0;
    offers.push_back(
        {product.id, product.name, product.shownPrice, amountIn(product.name), static_cast<int>(std::max(more, 0.0))});
  }
  std::ranges::stable_sort(offers, {}, &TokkaOffer::amount);
  return offers;
}

std::vector<engine::ConsoleProduct> sampleProducts() {
  return {{"5f0c7d1e-0d6b-4c53-8a0a-6a3a2f1b9c01", "22,500 Tokka", "199.99", "$199.99"},
          {"5f0c7d1e-0d6b-4c53-8a0a-6a3a2f1b9c02", "400 Tokka", "4.99", "$4.99"},
          {"5f0c7d1e-0d6b-4c53-8a0a-6a3a2f1b9c03", "10\u00A0000 Tokka", "99.99", "$99.99"},
          {"5f0c7d1e-0d6b-4c53-8a0a-6a3a2f1b9c03", "50 000 Tokka", "399.99", "$399.99"},
          {"5f0c7d1e-0d6b-4c53-8a0a-6a3a2f1b9c03", "12.500 Tokka", "129.99", "$129.99"},
          {"5f0c7d1e-0d6b-4c53-8a0a-6a3a2f1b9c03", "在Xbox上獲得32500 Tokka", "229.99", "$229.99"}};
}

}  // namespace shell
