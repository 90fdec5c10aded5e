#include "site/World.h"

#include <gtest/gtest.h>

#include "common/catalog/AssetType.h"
#include "engine/Rig.h"
#include "engine/scene/things/Models.h"

namespace {

TEST(World, PeopleComeAndGo) {
  Rig rig;
  const site::World world;
  const site::Person& maker = world.people.at("1015");
  EXPECT_EQ(world.whereabouts(maker).gameId, "3026");
  rig.advance(3 * 60);
  EXPECT_EQ(world.whereabouts(maker).presence, site::Presence::Online);
  EXPECT_DOUBLE_EQ(world.whereabouts(world.people.at("1005")).since, -5 * 3600);
}

TEST(World, WhatItsTablesNameExists) {
  const site::World world;
  for (const auto& [id, person] : world.people) {
    for (const site::Whereabouts& step : person.presence)
      EXPECT_TRUE(step.gameId.empty() || world.games.contains(step.gameId)) << person.name;
  }
  for (const auto& [id, talk] : world.conversations) {
    const std::set<std::string> people(talk.people.begin(), talk.people.end());
    EXPECT_FALSE(talk.messages.empty()) << id;
    for (const site::Message& message : talk.messages) {
      EXPECT_TRUE(people.contains(message.senderId) && world.people.contains(message.senderId)) << message.text;
      EXPECT_NE(message.text.empty(), !world.games.contains(message.gameId)) << id;
    }
  }
  for (const auto& [id, outfit] : world.outfits) {
    for (const std::string& item : outfit.items) EXPECT_TRUE(world.items.contains(item)) << outfit.name;
  }
}

TEST(World, ItsThingsCanBeToldApartAndWornAsTheirBundleSays) {
  const site::World world;
  std::map<std::string, std::string> looks;
  std::set<std::string> shown;
  for (const auto& [id, outfit] : world.outfits) shown.insert(outfit.bundle);
  for (const auto& [id, item] : world.items) {
    const auto [other, isNew] =
        looks.emplace(item.type + item.color + item.color2 + item.pattern + " " + item.shape, item.name);
    EXPECT_TRUE(isNew) << item.name << " looks like " << other->second;
    EXPECT_NE(item.isBundle(), item.typeNumber() > 0) << item.name;
    EXPECT_EQ(item.isBundle(), shown.contains(id)) << item.name;
    const std::string_view property = item.isBundle() ? "" : descriptionProperty(assetTypeOf(item.type));
    const bool isPutOn = property.ends_with("Accessory") || item.type == "Gear";
    EXPECT_TRUE(!isPutOn || !engine::modelOf(item.shape).empty()) << item.name << " has no solids";
  }
}

}  // namespace
