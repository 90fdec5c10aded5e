#include <gmock/gmock.h>

#include <map>
#include <random>

#include "packages/immo/Immo.h"

namespace {

using testing::ElementsAre;
using testing::Pair;
using AgeMap = immo::Map<std::string, int>;

template <class C>
auto contents(const C& container) {
  return std::vector<typename C::value_type>(container.begin(), container.end());
}

template <class T>
std::size_t depthOf(const immo::tree::Link<T>& node) {
  return node ? 1 + std::max(depthOf(node->left), depthOf(node->right)) : 0;
}

TEST(ImmoMap, AgreesWithAStandardMapAndLeavesOldVersionsAlone) {
  std::mt19937 random(7);
  std::map<int, int> expected;
  immo::Map<int, int> map;
  std::vector<std::pair<immo::Map<int, int>, std::map<int, int>>> versions;
  for (int i = 0; i < 4000; ++i) {
    const int key = static_cast<int>(random() % 500);
    if (random() % 3 == 0) {
      expected.erase(key);
      map = map.erase(key);
    } else {
      expected[key] = i;
      map = map.set(key, i);
    }
    if (i % 400 == 0) versions.emplace_back(map, expected);
  }
  versions.emplace_back(map, expected);
  for (const auto& [version, entries] : versions) {
    EXPECT_EQ(version.size(), entries.size());
    EXPECT_TRUE(std::equal(version.begin(), version.end(), entries.begin(), entries.end(),
                           [](const auto& a, const auto& b) { return a.first == b.first && a.second == b.second; }));
  }
}

TEST(ImmoMap, TellsWhichKeysDifferBetweenVersions) {
  std::mt19937 random(11);
  for (int round = 0; round < 60; ++round) {
    std::map<int, int> before;
    for (int i = 0; i < 300; ++i) before[static_cast<int>(random() % 1000)] = i;
    const immo::Map<int, int> old(before.begin(), before.end());
    immo::Map<int, int> now = old;
    std::map<int, int> after = before;
    for (int i = 0; i < round; ++i) {
      const int key = static_cast<int>(random() % 1000);
      const int value = static_cast<int>(random() % 3);
      if (value == 0) {
        now = now.erase(key);
        after.erase(key);
      } else {
        now = now.set(key, value);
        after[key] = value;
      }
    }
    std::vector<std::size_t> expected;
    for (int key = 0; key < 1000; ++key) {
      const auto was = before.find(key);
      const auto is = after.find(key);
      const bool isSame = was == before.end() || is == after.end() ? (was == before.end()) == (is == after.end())
                                                                   : was->second == is->second;
      if (!isSame) expected.push_back(std::hash<int>()(key));
    }
    std::vector<std::size_t> told;
    immo::Map<int, int>::eachDifference(old, now, [&](std::size_t hash) { told.push_back(hash); });
    EXPECT_EQ(told, expected);
  }
}

TEST(ImmoMap, EveryChangeIsANewVersion) {
  const AgeMap ages{{"Ben", 12}, {"Ada", 9}, {"Ben", 13}};
  EXPECT_THAT(contents(ages), ElementsAre(Pair("Ada", 9), Pair("Ben", 13)));
  EXPECT_EQ(ages, AgeMap(ages));
  EXPECT_NE(ages.set("Ada", 9), ages);
  EXPECT_NE(ages.erase("Zoe"), ages);
  EXPECT_NE(ages.join({}), ages);
  EXPECT_TRUE(immo::sameContents(ages.erase("Zoe"), ages));
  EXPECT_EQ(AgeMap(), ages.erase("Ada").erase("Ben"));
  EXPECT_THAT(contents(ages.join({{"Zoe", 1}, {"Ada", 2}})),
              ElementsAre(Pair("Ada", 2), Pair("Ben", 13), Pair("Zoe", 1)));
  EXPECT_EQ(ages.get("Zoe"), 0);
  EXPECT_EQ(ages.find("Zoe"), nullptr);
}

TEST(ImmoList, AgreesWithAStandardVector) {
  std::mt19937 random(3);
  std::vector<int> expected;
  immo::List<int> list;
  for (int i = 0; i < 3000; ++i) {
    const std::size_t at = expected.empty() ? 0 : random() % expected.size();
    const auto place = expected.begin() + static_cast<std::ptrdiff_t>(at);
    switch (random() % 8) {
      case 0: {
        const std::size_t count = random() % 20;
        expected.erase(place, place + static_cast<std::ptrdiff_t>(std::min(count, expected.size() - at)));
        list = list.erase(at, count);
        break;
      }
      case 1:
        if (expected.empty()) break;
        *place = i;
        list = list.set(at, i);
        break;
      case 2:
        if (expected.size() > 400) break;
        expected.insert(expected.end(), expected.begin(), place);
        list = list.join(list.erase(at, list.size()));
        break;
      default: expected.push_back(i); list = list.append(i);
    }
    ASSERT_EQ(list.size(), expected.size());
  }
  EXPECT_EQ(contents(list), expected);
  for (std::size_t i = 0; i < expected.size(); ++i) EXPECT_EQ(list[i], expected[i]);
}

TEST(ImmoList, IgnoresWhatLiesBeyondItsEnd) {
  const immo::List<int> list{1, 2, 3};
  EXPECT_THAT(contents(list.erase(1, 100)), ElementsAre(1));
  EXPECT_THAT(contents(list.erase(5)), ElementsAre(1, 2, 3));
  EXPECT_THROW(list[3], Error);
  EXPECT_THROW((void)list.set(3, 0), Error);
}

TEST(ImmoTree, StaysBalanced) {
  immo::tree::Link<int> root;
  for (int i = 0; i < 20000; ++i) root = immo::tree::insertAt(root, immo::tree::size(root), i);
  EXPECT_LE(depthOf(root), 20u);
  for (int i = 0; i < 19000; ++i) root = immo::tree::eraseAt(root, 0);
  EXPECT_LE(depthOf(root), 15u);
  EXPECT_LE(depthOf(immo::tree::concat(root, immo::tree::insertAt<int>(nullptr, 0, 1))), 16u);
}

}  // namespace
