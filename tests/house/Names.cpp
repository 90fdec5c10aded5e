#include <gtest/gtest.h>

#include "base/Table.h"
#include "common/localization/Localization.h"
#include "tests/house/Sources.h"

namespace {

struct Name {
  std::string name, path;
};

// The quoted names that follow on, or begin with, one of these: `text("`, `"UniApp/`.
std::vector<Name> named(std::initializer_list<std::string> openings) {
  std::vector<Name> names;
  for (const SourceFile& source : sources()) {
    for (const std::string& opening : openings) {
      for (std::size_t at = source.code.find(opening); at != std::string::npos; at = source.code.find(opening, at)) {
        at += opening.find('"') + 1;
        names.push_back({source.code.substr(at, source.code.find('"', at) - at), source.path});
      }
    }
  }
  EXPECT_GT(names.size(), 3u);
  return names;
}

TEST(Names, EveryTextHasItsEnglish) {
  const Localization english = Localization::mock();
  for (const auto& [key, path] : named({" text(\"", "(text(\"", "Format(\""})) {
    if (key.find('.') == std::string::npos) continue;  // another function of the name
    EXPECT_NO_THROW((void)english.Format(key)) << path;
  }
}

TEST(Names, ProgramsAskForSettingsByTheirGetters) {
  for (const SourceFile& source : sources()) {
    if (source.path.starts_with("host/") || source.path.starts_with("common/configuration/")) continue;
    EXPECT_EQ(source.code.find("common/configuration/Settings.h"), std::string::npos)
        << source.path << " should include common/configuration/Features.h";
  }
}

TEST(Names, EveryPictureIsDrawn) {
  const Table table = Table::read(dataFile("images.tsv"));
  std::set<std::string, std::less<>> drawn;
  for (const Table::Row& row : table.rows()) drawn.emplace(row["image"]);
  for (const auto& [name, path] : named({"\"UniApp/", "\"AE/", "\"kvrasset://"})) {
    if (name.ends_with('/')) continue;  // the rest is added at run time
    EXPECT_TRUE(drawn.contains(name)) << path << " shows " << name;
  }
}

}  // namespace
