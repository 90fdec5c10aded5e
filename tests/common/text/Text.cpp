#include "common/text/Text.h"

#include <gtest/gtest.h>

#include "common/text/StringUtilities.h"
#include "engine/Rig.h"

namespace {

using Pieces = std::vector<std::string>;

TEST(StringSplit, SplitsAtPatterns) {
  struct Case {
    std::string_view input, separator;
    std::size_t limit;
    Pieces pieces;
  };
  const std::size_t all = 1000;
  const Case cases[] = {
      {"together   through\n\tplay", "%s+", all, {"together", "through", "play"}},
      {"https://www.example.com/a", "[^a-z]+", all, {"https", "www", "example", "com", "a"}},
      {"Modules/Common/StringUtilities/StringSplit", "/", 3, {"Modules", "Common", "StringUtilities/StringSplit"}},
      {"/var//www/", "/", all, {"", "var", "", "www", ""}},
      {"", "/", all, {""}},
      {"abc", "", all, {"a", "b", "c"}},
      {"", "", all, {}},
      {"//a#bcde", "[^a-z]*", all, {"", "a", "b", "c", "d", "e"}},
      {"a-b", "x", 1, {"a-b"}},
      {"a1b22c", "%d-$", all, {"a1b22c"}},
  };
  for (const Case& c : cases)
    EXPECT_EQ(StringSplit(c.input, c.separator, c.limit), c.pieces) << c.input << " at " << c.separator;
}

TEST(StringSplit, ManyPiecesNeedNoStack) { EXPECT_EQ(StringSplit(std::string(200000, '/'), "/").size(), 200001u); }

TEST(StringTrim, DropsASetOfCharactersAtTheEnds) {
  EXPECT_EQ(StringTrim("/Modules/Common/", "/"), "Modules/Common");
  EXPECT_EQ(StringTrim("({text})", "(){}", {.left = false}), "({text");
  EXPECT_EQ(StringTrim(" \t text \n"), "text");
  EXPECT_EQ(StringTrim(" text ", ""), " text ");
  EXPECT_EQ(StringTrim("   "), "");
}

TEST(ParseQuery, KeepsValuesInOrderAndDecodesThem) {
  using Query = std::map<std::string, Pieces>;
  EXPECT_EQ(ParseQuery("name1=value1&name1=value2"), (Query{{"name1", {"value1", "value2"}}}));
  EXPECT_EQ(ParseQuery("name1=value+1;%5Fname2=value2"), (Query{{"name1", {"value 1"}}, {"_name2", {"value2"}}}));
  EXPECT_EQ(ParseQuery("name1=&=value2&&name3"), (Query{{"name1", {""}}, {"", {"value2"}}, {"name3", {""}}}));
  EXPECT_EQ(ParseQuery("a=1=2&b=%zz%2B%"), (Query{{"a", {"1"}}, {"b", {"%zz+%"}}}));
  EXPECT_EQ(ParseQuery(""), Query());
}

TEST(ParseQuery, AMapperPutsListsUnderKeysOfTheirOwn) {
  using Query = std::map<std::string, QueryValue>;
  const auto prefixed = [](const std::string& name) { return std::optional("list_of_" + name); };
  EXPECT_EQ(ParseQuery("name1=value1&name2=value2&name2=value3", prefixed),
            (Query{{"name1", "value1"}, {"name2", "value3"}, {"list_of_name2", Pieces{"value2", "value3"}}}));
  const auto none = [](const std::string&) { return std::optional<std::string>(); };
  EXPECT_EQ(ParseQuery("n=1&n=2&n=3", none), (Query{{"n", Pieces{"1", "2", "3"}}}));
}

TEST(Strings, TrailingCodePoints) {
  EXPECT_EQ(trimCharacterFromEndString("testing///", "/"), "testing");
  EXPECT_EQ(trimCharacterFromEndString("ok😀😀", "😀"), "ok");
  EXPECT_EQ(trimCharacterFromEndString("pp", "p"), "");
  EXPECT_EQ(trimCharacterFromEndString("pp", ""), "pp");
  EXPECT_THROW(trimCharacterFromEndString("\xF0\x9F", "/"), Error);
}

TEST(Strings, HexColours) {
  EXPECT_EQ(Color3FromHex(0x232527), rgb(35, 37, 39));
  EXPECT_THROW(Color3FromHex(-1), Error);
  EXPECT_THROW(Color3FromHex(0x1000000), Error);
}

TEST(TextUtility, SplitsPlainlyAndNormalizesBlanks) {
  using namespace TextUtility;
  EXPECT_EQ(Split("this,is,,comma", ","), (Pieces{"this", "is", "", "comma"}));
  EXPECT_EQ(Split("a%Ab", "%A"), (Pieces{"a", "b"}));
  EXPECT_EQ(Split("", ","), Pieces{""});
  EXPECT_THROW(Split("a", ""), Error);
  EXPECT_EQ(SpaceNormalize(" \t a \n b "), "a b");
  EXPECT_EQ(SpaceNormalize(" \t "), "");
  EXPECT_EQ(LeftTrim("  a "), "a ");
}

TEST(TextUtility, TruncatesToAWidthWithAMarker) {
  Rig rig;
  const FontFace font;
  const std::string text = "A text that is far too long for its place";
  const std::string cut = TextUtility::Truncate(text, font, 18, 100, "...");
  EXPECT_TRUE(cut.ends_with("..."));
  EXPECT_GT(cut.size(), 5u);
  EXPECT_LE(TextUtility::GetTextWidth(cut, font, 18), 100);
  EXPECT_EQ(TextUtility::Truncate("a", font, 18, 100, "..."), "a");
  EXPECT_EQ(TextUtility::Truncate("a", font, 18, 0), "");
  EXPECT_EQ(TextUtility::Truncate("", font, 18, 0), "");
}

}  // namespace
