#include "host/authoring_tool/Csv.h"

#include <gtest/gtest.h>

#include "base/Error.h"

namespace {

using engine::KvrEntry;
using Entries = std::vector<KvrEntry>;

TEST(Csv, KeepsEveryTextThroughAFile) {
  const Entries entries = {
      {"K,1", "say \"hi\"", "a\r\nb", "", {{"es", "¿Qué?"}, {"de", "\n"}}},
      {"", " spaced ", "", "\"", {{"a,b", ",,"}}},
      {"K", "=1+1", "", "日本語", {}},
  };
  const std::string csv = host::writeCsv({entries});
  EXPECT_EQ(csv.substr(0, csv.find('\n') + 1), "\xEF\xBB\xBFKey,Source,Context,Example,\"a,b\",de,es\r\n");
  EXPECT_EQ(host::readCsv(csv).entries, entries);
}

TEST(Csv, ReadsWhatItWroteOfAnyTable) {
  const Entries entries = {{"K", "", "", "", {{"", "x"}, {"de", "A"}, {"example", "x"}}},
                           {"K", "", "", "", {{"de", "again"}}},
                           {"L", "", "", "", {{"DE", "B"}}}};
  EXPECT_EQ(host::readCsv(host::writeCsv({entries})).entries,
            (Entries{{"K", "", "", "", {{"de", "A"}}}, {"L", "", "", "", {{"de", "B"}}}}));
}

TEST(Csv, ReadsWhatOtherProgramsWrite) {
  EXPECT_EQ(host::readCsv("Source,es,Key\nHi,\"Ho\"\"la\",K\n\n,,\nBye").entries,
            (Entries{{"K", "Hi", "", "", {{"es", "Ho\"la"}}}, {"", "Bye", "", "", {}}}));
  EXPECT_EQ(host::readCsv("\"Key\",es,\r\n\"K\",,\r\n").entries, (Entries{{"K", "", "", "", {}}}));
  EXPECT_EQ(host::readCsv("KEY;source;es\rK;a, b;\"x;\"").entries, (Entries{{"K", "a, b", "", "", {{"es", "x;"}}}}));
  EXPECT_EQ(host::readCsv("Key , es\t,de\u00A0\nK,x,y").entries,
            (Entries{{"K", "", "", "", {{"de", "y"}, {"es", "x"}}}}));
  EXPECT_TRUE(host::readCsv("Key\n").entries.empty());
}

TEST(Csv, SaysWhatIsWrongWithAFile) {
  const auto problemOf = [](std::string_view csv) {
    try {
      host::readCsv(csv);
    } catch (const Failure& failure) {
      return std::string(failure.what());
    }
    return std::string("none");
  };
  EXPECT_EQ(problemOf("\xEF\xBB\xBF"), "The file is empty");
  EXPECT_EQ(problemOf("Name|es\nK|x"), "Line 1 names neither the column Key nor the column Source");
  EXPECT_EQ(problemOf("Key,es,ES"), "Line 1 names the column ES twice");
  EXPECT_EQ(problemOf("Key,es\nK,a\nL,b\nK,c"), "Line 4 has the key, source and context of line 2");
  EXPECT_EQ(problemOf("Key\n\"a\nb\"\nK,x"), "Line 4 has a cell without a column: x");
  EXPECT_EQ(problemOf("Key\nK\n\"open\n\n"), "Line 3 has a quotation mark without its other one");
  for (const char* const shifting : {"Key,es,de\nK,\"say \"hi\", you\"", "Key,es,de\nK, \"hi, you\""}) {
    EXPECT_EQ(problemOf(shifting),
              "Line 2 has a stray quotation mark: inside a text it is written twice, and the text in quotation marks");
  }
  EXPECT_EQ(problemOf("Key\n\xE4"), "The file is not in UTF-8");
}

}  // namespace
