#include "base/Json.h"

#include <gtest/gtest.h>

#include "base/Text.h"

namespace {

TEST(Json, KeepsEveryDigitAndTheOrderOfMembers) {
  const std::string text = R"({"id":9007199254740993,"b":[1.5,-2,true,null,[],{}],"a":"x\"\\\n\u0001é"})";
  EXPECT_EQ(Json::parse(text).dump(), text);
  EXPECT_EQ(Json(3.0).dump(), "3");
  EXPECT_EQ(Json(1e21).dump(), "1000000000000000000000");
  EXPECT_EQ(Json::parse(text)["id"].id(), "9007199254740993");
}

TEST(Json, OfTwoMembersWithOneNameTheLaterCounts) {
  std::string many;
  for (int i = 0; i < 100'000; ++i) many += "\"" + std::to_string(i) + "\":0,";  // takes no minutes either
  const Json json = Json::parse("{" + many + "\"5\":1}");
  EXPECT_EQ(json.members().size(), 100'000u);
  EXPECT_EQ(json["5"], Json(1));
  EXPECT_EQ(Json::parse(R"({"a":1,"b":2,"a":3})").dump(), R"({"a":3,"b":2})");
}

TEST(Json, WritesOnlyWhatCanBeReadAgain) { EXPECT_EQ(Json::parse(Json("a\xFFz").dump()).text(), "a\uFFFDz"); }

TEST(Json, ReadsWhatIsNotThereAsNothing) {
  const Json json = Json::parse(R"({"null":null,"text":"5","number":5})");
  EXPECT_NE(json.find("null"), nullptr);
  EXPECT_EQ(json.find("absent"), nullptr);
  EXPECT_EQ(json["null"].text(), std::nullopt);
  EXPECT_EQ(json["text"].integer(), std::nullopt);
  EXPECT_EQ(json["number"]["deeper"].text(), std::nullopt);
}

TEST(Json, OfTwoWithOneNameTheLaterCounts) {
  for (const int others : {1, 100}) {
    Json::Record members{{"a", 1}};
    for (int i = 0; i < others; ++i) members.emplace_back("other" + std::to_string(i), i);
    members.emplace_back("a", 2);
    const Json json = Json::record(members);
    EXPECT_EQ(json.members().size(), members.size() - 1);
    EXPECT_EQ(json.members().front(), Json::Member("a", 2));
  }
}

TEST(Json, ReadsHalfAnEmoji) {
  EXPECT_EQ(Json::parse(R"(["a\uD83D","\uDE00b","\uD83D\uD83D\uDE00","\\uD83D"])").dump(),
            R"(["a�","�b","�😀","\\uD83D"])");
}

TEST(Json, RefusesMalformedAndVeryDeepText) {
  for (const char* text : {"", "{", "[1,]", "{\"a\" 1}", "nul", "1 2", "\"\x80\""})
    EXPECT_THROW(Json::parse(text), JsonError) << text;
  EXPECT_NO_THROW(Json::parse(std::string(100, '[') + std::string(100, ']')));
  EXPECT_THROW(Json::parse(std::string(101, '[') + std::string(101, ']')), JsonError);
}

TEST(Text, NumbersHaveNoExponentAndNoNoise) {
  const std::pair<double, const char*> cases[] = {{7, "7"},
                                                  {0.13, "0.13"},
                                                  {-0.0, "0"},
                                                  {1e15, "1000000000000000"},
                                                  {9007199254740991, "9007199254740991"},
                                                  {0.1 + 0.2, "0.3"},
                                                  {1e-7, "0.0000001"},
                                                  {-2.5, "-2.5"}};
  for (const auto& [value, text] : cases) EXPECT_EQ(numberText(value), text);
}

TEST(Text, FillTakesValuesOnceAndInOnePass) {
  EXPECT_EQ(fill("%s has %s", {"%s", "2", "surplus"}), "%s has 2");
  EXPECT_EQ(fill("%s and %s", {"a"}), "a and ");
  EXPECT_EQ(fill("100%", {"a"}), "100%");
}

TEST(Text, UrisAreEncodedPerByte) { EXPECT_EQ(encodeUri("a b&é-_.!~*'()/"), "a%20b%26%C3%A9-_.!~*'()%2F"); }

}  // namespace
