#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "tests/house/Sources.h"

namespace {

struct Include {
  std::string from, to;  // "common/users/User.h"
};

std::string text(const Include& include) { return include.from + " includes " + include.to; }

// "common" of "common/users/User.h", or "common/users" at the depth 2. A file that lies higher stands for itself.
std::string folder(const std::string& path, int depth) {
  std::size_t end = 0;
  for (int i = 0; i < depth && end != std::string::npos; ++i) end = path.find('/', end + (i > 0 ? 1 : 0));
  return path.substr(0, end);
}

int floorOf(const std::string& top) {
  constexpr int PROGRAMS = 7;
  static const std::map<std::string, int> FLOORS = {{"base", 0},     {"drawing", 1}, {"engine", 2},
                                                    {"packages", 3}, {"common", 4},  {"widgets", 5},
                                                    {"chat", 6},     {"avatar", 6},  {"host", PROGRAMS + 1}};
  const auto found = FLOORS.find(top);
  return found == FLOORS.end() ? PROGRAMS : found->second;
}

bool looksUp(const Include& include) {
  const std::string from = folder(include.from, 1), to = folder(include.to, 1);
  if (from == to) return false;
  const int ceiling = floorOf(from == "site" ? "widgets" : from);  // the stand-in services know no program's looks
  return floorOf(to) >= ceiling;
}

// What remains once every folder that leans on no other is taken away, again and again, and so is who is leaned on by
// none.
std::vector<std::string> circles(const std::vector<Include>& includes, const std::string& top) {
  std::map<std::pair<std::string, std::string>, std::string> edges;
  for (const Include& include : includes) {
    if (folder(include.from, 1) != top || folder(include.to, 1) != top) continue;
    const std::string from = folder(include.from, 2), to = folder(include.to, 2);
    if (from != to) edges.emplace(std::pair(from, to), text(include));
  }
  for (std::size_t before = edges.size() + 1; edges.size() < before;) {
    before = edges.size();
    std::set<std::string> leaning, leanedOn;
    for (const auto& [edge, example] : edges) {
      leaning.insert(edge.first);
      leanedOn.insert(edge.second);
    }
    std::erase_if(edges, [&](const auto& entry) {
      return !leaning.contains(entry.first.second) || !leanedOn.contains(entry.first.first);
    });
  }
  std::vector<std::string> examples;
  for (const auto& [edge, example] : edges) examples.push_back(example);
  return examples;
}

std::vector<Include> includesOf(const std::vector<SourceFile>& sources) {
  constexpr std::string_view WORD = "\n#include \"";
  std::vector<Include> all;
  for (const SourceFile& source : sources) {
    const std::string code = "\n" + source.code;
    for (std::size_t at = code.find(WORD); at != std::string::npos; at = code.find(WORD, at)) {
      at += WORD.size();
      all.push_back({source.path, code.substr(at, code.find('"', at) - at)});
    }
  }
  return all;
}

TEST(Includes, NoFolderLooksUp) {
  const std::vector<Include> includes = includesOf(sources());
  EXPECT_GT(includes.size(), 1000u);
  for (const Include& include : includes) {
    EXPECT_FALSE(looksUp(include)) << text(include) << ", which does not lie below it";
  }
}

TEST(Includes, FoldersOfOneHouseMakeNoCircle) {
  const std::vector<Include> includes = includesOf(sources());
  for (const char* top : {"common", "widgets", "chat", "avatar", "shell", "app"}) {
    EXPECT_THAT(circles(includes, top), testing::IsEmpty())
        << "Folders of " << top << "/ include each other in a circle";
  }
}

TEST(Includes, AreJudgedByTheirFolders) {
  EXPECT_TRUE(looksUp({"common/users/User.h", "widgets/people/Portrait.h"}));
  EXPECT_TRUE(looksUp({"chat/hub/Hub.cpp", "app/frame/Frame.h"}));
  EXPECT_TRUE(looksUp({"app/home/Home.cpp", "loading_screen/Images.h"}));
  EXPECT_TRUE(looksUp({"site/Site.cpp", "widgets/people/Portrait.h"}));
  EXPECT_FALSE(looksUp({"site/Site.cpp", "common/users/User.h"}));
  EXPECT_FALSE(looksUp({"app/home/Home.cpp", "chat/Chat.h"}));
  const std::vector<Include> includes = {{"common/a/A.h", "common/b/B.h"},    {"common/b/B.cpp", "common/Root.h"},
                                         {"common/Root.h", "common/a/A.h"},   {"common/a/A.cpp", "common/low/L.h"},
                                         {"common/high/H.h", "common/a/A.h"}, {"common/high/H.h", "common/high/I.h"}};
  EXPECT_THAT(circles(includes, "common"),
              testing::ElementsAre("common/Root.h includes common/a/A.h", "common/a/A.h includes common/b/B.h",
                                   "common/b/B.cpp includes common/Root.h"));
}

}  // namespace
