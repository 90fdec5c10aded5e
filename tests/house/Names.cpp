#include <gtest/gtest.h>

#include "base/Table.h"
#include "common/localization/Localization.h"
#include "common/navigation/AppPageProperties.h"
#include "engine/Rig.h"
#include "tests/house/Sources.h"

namespace {

struct Name {
  std::string name, path;
};

// The quoted names that follow on, or begin with, one of these: `text("`, `"UniApp/`.
std::vector<Name> named(const std::vector<std::string>& openings) {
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

// Keys that stand in a table too. Of one that is put together at least the beginning must be right.
TEST(Names, EveryTextHasItsEnglish) {
  const Table table = Table::read(dataFile("texts/en-us.tsv"));
  std::set<std::string, std::less<>> keys, openings;
  for (const Table::Row& row : table.rows()) {
    keys.emplace(row["key"]);
    openings.insert("\"" + std::string(row["key"].substr(0, row["key"].find('.') + 1)));
  }
  for (const auto& [key, path] : named({openings.begin(), openings.end()})) {
    if (key.find_first_of(" %/") != std::string::npos) continue;  // something else
    const auto found = keys.lower_bound(key);
    const bool isThere = found != keys.end() && (key.ends_with('.') ? found->starts_with(key) : *found == key);
    EXPECT_TRUE(isThere) << path << " shows " << key;
  }
}

TEST(Names, EveryPagesTitleHasItsEnglish) {
  const Localization english = Localization::mock();
  for (const char* const isOn : {"true", "false"}) {
    const Rig rig{{.settings = {{"UniAppCatalogToShopText", isOn}, {"UniAppTabNameGamesToDiscoverOnIOS", isOn}}}};
    for (const std::string_view name : NAMES<AppPage>) {
      const std::string& key = AppPageProperties(*fromText<AppPage>(name)).nameLocalizationKey;
      if (!key.empty()) EXPECT_NO_THROW((void)english.Format(key)) << name;
    }
  }
}

TEST(Names, ProgramsAskForSettingsByTheirGetters) {
  for (const SourceFile& source : sources()) {
    if (source.path.starts_with("host/") || source.path.starts_with("common/configuration/")) continue;
    EXPECT_EQ(source.code.find("common/configuration/Settings.h"), std::string::npos)
        << source.path << " should include common/configuration/Features.h";
  }
}

TEST(Names, ASettingThatNothingReadsSaysSo) {
  std::string code;
  for (const SourceFile& source : sources()) code += source.code;
  const auto isNamed = [&](std::string_view name) {
    const auto isLetter = [](char letter) { return std::isalnum(static_cast<unsigned char>(letter)) || letter == '_'; };
    for (std::size_t at = code.find(name); at != std::string::npos; at = code.find(name, at + 1)) {
      if (!isLetter(code[at - 1]) && !isLetter(code[at + name.size()])) return true;
    }
    return false;
  };
  const Table table = Table::read(dataFile("settings.tsv"));
  for (const Table::Row& row : table.rows()) {
    if (row["kind"] == "variation") continue;
    const bool isRead = isNamed(row["getter"].empty() ? row["name"] : row["getter"]) || isNamed(row["name"]);
    EXPECT_EQ(isRead, row["read"] != "never") << row["name"];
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
