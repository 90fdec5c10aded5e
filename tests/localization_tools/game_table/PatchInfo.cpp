#include "localization_tools/game_table/PatchInfo.h"

#include <gtest/gtest.h>

#include <set>

namespace {

using namespace localization_tools;
using Entries = std::vector<WebEntry>;

// "A es=uno de=eins" is the entry A; "-A" deletes it, "-es=uno" a translation, "!E" gives its example.
WebEntry entryOf(const std::string& text) {
  std::vector<std::string> words;
  for (std::size_t from = 0; from < text.size();) {
    const std::size_t end = std::min(text.find(' ', from), text.size());
    words.push_back(text.substr(from, end - from));
    from = end + 1;
  }
  WebEntry entry;
  entry.delete_ = words[0][0] == '-';
  entry.key = words[0].substr(entry.delete_);
  for (std::size_t i = 1; i < words.size(); ++i) {
    const std::string& word = words[i];
    if (word[0] == '!') {
      entry.example = word.substr(1);
      continue;
    }
    const bool isDeleted = word[0] == '-';
    const std::size_t equals = word.find('=');
    entry.translations.push_back({word.substr(isDeleted, equals - isDeleted), word.substr(equals + 1), isDeleted});
  }
  return entry;
}

Entries entriesOf(const std::vector<std::string>& texts) {
  Entries entries;
  for (const std::string& text : texts) entries.push_back(entryOf(text));
  return entries;
}

std::vector<std::string> textsOf(const Entries& entries) {
  std::vector<std::string> texts;
  for (const WebEntry& entry : entries) {
    std::string text = (entry.delete_ ? "-" : "") + entry.key;
    if (!entry.example.empty()) text += " !" + entry.example;
    for (const Translation& translation : entry.translations) {
      text += std::string(translation.delete_ ? " -" : " ") + translation.locale + "=" + translation.translationText;
    }
    texts.push_back(text);
  }
  return texts;
}

TEST(PatchInfo, TellsWhatTurnsOneTableIntoTheOther) {
  using Rows = std::vector<std::string>;
  struct Case {
    Rows current, wanted, update, replace;
    std::string updateCounts, replaceCounts;  // translations added, changed, removed; entries added, removed
  };
  const Case cases[] = {
      {{"A es=1 de=2"}, {"A es=1 de=2"}, {}, {}, "000 00", "000 00"},
      {{"A es=1 de=2"}, {"A fr=3 es=1"}, {"A fr=3"}, {"A -de=2 fr=3"}, "100 00", "101 00"},
      {{"A es=uno"}, {"A es=Uno"}, {"A es=Uno"}, {"A es=Uno"}, "010 00", "010 00"},
      {{"A es=1"}, {"A !new es=1"}, {"A !new"}, {"A !new"}, "000 00", "000 00"},
      {{"A !old es=1"}, {"A es=1"}, {}, {"A"}, "000 00", "000 00"},
      {{"A !old es=1"}, {"A es=2"}, {"A !old es=2"}, {"A es=2"}, "010 00", "010 00"},
      {{"A es=1"}, {"B es=1"}, {"B es=1"}, {"-A -es=1", "B es=1"}, "100 10", "101 11"},
      {{"A"}, {}, {}, {"-A"}, "000 00", "000 01"},
      {{}, {"A"}, {"A"}, {"A"}, "000 10", "000 10"},
      {{"A es=1"}, {"A es=2", "A es=3"}, {"A es=2"}, {"A es=2"}, "010 00", "010 00"},  // the first of an identity
                                                                                       // counts ...
      {{}, {"A es=2", "A es=3"}, {"A es=2", "A es=3"}, {"A es=2", "A es=3"}, "200 20", "200 20"},  // ... where the
                                                                                                   // table has it
  };
  const auto countsOf = [](const PatchInfo& info) {
    return std::to_string(info.numAddedTranslations) + std::to_string(info.numChangedTranslations) +
           std::to_string(info.numRemovedTranslations) + " " + std::to_string(info.numAddedEntries) +
           std::to_string(info.numRemovedEntries);
  };
  for (const Case& item : cases) {
    SCOPED_TRACE(item.replaceCounts + testing::PrintToString(item.wanted));
    const PatchInfo update = DiffTables("T", entriesOf(item.current), entriesOf(item.wanted), false);
    const PatchInfo replace = DiffTables("T", entriesOf(item.current), entriesOf(item.wanted), true);
    EXPECT_EQ(textsOf(update.patch.entries), item.update);
    EXPECT_EQ(textsOf(replace.patch.entries), item.replace);
    EXPECT_EQ(countsOf(update), item.updateCounts);
    EXPECT_EQ(countsOf(replace), item.replaceCounts);
  }
}

TEST(PatchInfo, AnEntryIsItsKeySourceAndContext) {
  const Entries current = {{"K", "S", "C"}};
  for (const WebEntry& other : Entries{{"K", "S", ""}, {"K", "", "C"}, {"", "S", "C"}, {"KS", "", "C"}}) {
    EXPECT_EQ(DiffTables("T", current, {other}, false).numAddedEntries, 1);
  }
}

TEST(PatchInfo, OtherLineEndsMakeNoOtherEntry) {
  const Entries current = {{"K", "one\ntwo", ""}, {"K", "three\r\nfour", ""}};
  for (const std::string end : {"\n", "\r\n", "\r"}) {
    const PatchInfo replace =
        DiffTables("T", current, {{"K", "one" + end + "two", ""}, {"K", "three" + end + "four", "", "new"}}, true);
    EXPECT_EQ(replace.patch.entries, (Entries{{"K", "three\r\nfour", "", "new"}})) << testing::PrintToString(end);
  }

  const Entries twice = {{"K", "one\ntwo", "", "a"}, {"K", "one\r\ntwo", "", "b"}};
  EXPECT_EQ(DiffTables("T", twice, twice, true).patch.entries, Entries{});
  for (const int left : {0, 1}) {
    const PatchInfo replace = DiffTables("T", twice, {twice[left]}, true);
    ASSERT_EQ(replace.patch.entries.size(), 1u);
    EXPECT_TRUE(replace.patch.entries[0].delete_);
    EXPECT_EQ(replace.patch.entries[0].source, twice[1 - left].source);
  }
  for (const std::string end : {"\n", "\r"}) {  // two of the new table never become one
    const Entries wanted = {{"K", "one" + end + "two", ""}, {"K", "one\r\ntwo", ""}};
    EXPECT_EQ(DiffTables("T", {{"K", "one\ntwo", ""}}, wanted, true).patch.entries, Entries{wanted[1]});
  }
}

TEST(PatchInfo, OnlyAReplaceByATableThatHasExamplesRemovesThem) {
  const Entries current = entriesOf({"A !a", "B !b", "C !c"});
  for (const bool includeDeletes : {false, true}) {
    for (const bool hasExamples : {false, true}) {
      const PatchInfo info = DiffTables("T", current, entriesOf({"A", "B", "C es=1"}), includeDeletes, hasExamples);
      const bool removes = includeDeletes && hasExamples;
      EXPECT_EQ(textsOf(info.patch.entries),
                removes ? (std::vector<std::string>{"A", "B", "C es=1"}) : std::vector<std::string>{"C !c es=1"});
      EXPECT_EQ(info.numChangedExamples, removes ? 3 : 0);
    }
  }
}

TEST(PatchInfo, ChunksKeepToBothLimitsAndLoseNothing) {
  const auto split = [](const std::vector<std::string>& rows, int maxRows, int maxTranslations) {
    std::vector<std::vector<std::string>> chunks;
    for (const Patch& chunk : SplitByLimits({"T", entriesOf(rows)}, maxRows, maxTranslations)) {
      EXPECT_EQ(chunk.name, "T");
      chunks.push_back(textsOf(chunk.entries));
    }
    return chunks;
  };
  using Chunks = std::vector<std::vector<std::string>>;
  EXPECT_EQ(split({}, 1, 1), Chunks{});
  EXPECT_EQ(split({"A es=1 fr=2", "B es=3 fr=4"}, 10, 3), (Chunks{{"A es=1 fr=2", "B es=3"}, {"B fr=4"}}));
  EXPECT_EQ(split({"-A !x -es=1 -fr=2"}, 10, 1), (Chunks{{"-A !x -es=1"}, {"-A !x -fr=2"}}));
  EXPECT_EQ(split({"A", "-B"}, 1, 1), (Chunks{{"A"}, {"-B"}}));

  const std::vector<std::string> grid = {"A a=1 b=2 c=3 d=4", "B a=5 b=6 c=7 d=8", "C a=9 b=10 c=11 d=12"};
  for (int maxRows = 1; maxRows <= 5; ++maxRows) {
    for (int maxTranslations = 1; maxTranslations <= 5; ++maxTranslations) {
      std::string texts;
      for (const Patch& chunk : SplitByLimits({"T", entriesOf(grid)}, maxRows, maxTranslations)) {
        int translations = 0;
        for (const WebEntry& entry : chunk.entries) {
          for (const Translation& translation : entry.translations) {
            texts += translation.translationText + " ";
            ++translations;
          }
        }
        EXPECT_LE(chunk.entries.size(), static_cast<std::size_t>(maxRows));
        EXPECT_LE(translations, maxTranslations);
        EXPECT_GT(translations, 0);
      }
      EXPECT_EQ(texts, "1 2 3 4 5 6 7 8 9 10 11 12 ") << maxRows << " rows, " << maxTranslations << " translations";
    }
  }
}

TEST(PatchInfo, GoesOutInTheServicesShape) {
  EXPECT_EQ(toJson({"T", {{"K", "S", "C", "E", {{"es", "uno"}, {"de", "eins", true}}}}}),
            R"({"name":"T","entries":[{"identifier":{"key":"K","source":"S","context":"C"},"metadata":{"example":"E"},)"
            R"("translations":[{"locale":"es","translationText":"uno","delete":false},)"
            R"({"locale":"de","translationText":"eins","delete":true}],"delete":false}]})");
}

}  // namespace
