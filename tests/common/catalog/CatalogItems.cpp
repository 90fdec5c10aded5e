#include "common/catalog/CatalogItems.h"

#include <gtest/gtest.h>

#include "base/Json.h"

namespace {

TEST(BundleInfo, WhatBelongsToEverybodyCostsNothing) {
  const std::pair<const char*, std::optional<double>> CASES[] = {
      {R"({"product":{"id":7,"isPublicDomain":true}})", 0},
      {R"({"product":{"id":7,"isPublicDomain":true,"priceInTokka":5}})", 5},
      {R"({"product":{"id":7}})", std::nullopt},
      {R"({"name":"Aviator"})", std::nullopt}};
  for (const auto& [json, price] : CASES)
    EXPECT_EQ(BundleInfo::fromMulitgetBundle(Json::parse(json)).priceInTokka, price) << json;
}

}  // namespace
