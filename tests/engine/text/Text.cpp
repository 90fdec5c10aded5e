#include <cmath>

#include "engine/layout/Layouter.h"
#include "engine/text/Boundaries.h"
#include "engine/text/TextEngine.h"
#include "tests/engine/Stage.h"

namespace {

using engine::measure;

const std::vector<std::string> SAMPLES = {
    "Play now",      "Größe, Ünïcode", "Привет, мир", "สวัสดีชาวโลก", "フレンドを招待",
    "친구 초대하기", "邀请好友一起玩", "👍🏽 ok", "a\xFF\xC3z", "\t x"};

class TextTest : public Stage {
 protected:
  ObjectRef label(Vector2 size, const Attributes& attributes) {
    return add(Kind::TextLabel, {{}, size}, {TextSize = 20, attributes});
  }
  std::vector<std::string> linesOf(std::string_view text, double width) {
    std::vector<std::string> lines;
    for (const auto& line : engine.text().layOut({.text = text, .size = 20, .width = width})->lines) {
      lines.emplace_back(text.substr(line.begin, line.end - line.begin));
    }
    return lines;
  }
};

TEST_F(TextTest, GrowsWithEveryClusterAndScalesWithItsSize) {
  EXPECT_EQ(measure("", {}, 20), (Vector2{0, 20}));
  EXPECT_EQ(measure("a\n\nb\n", {}, 20.9).y, 80);
  for (const std::string& text : SAMPLES) {
    double width = 0;
    for (std::size_t end = 0; end < text.size();) {
      end = engine::nextCluster(text, end);
      const Vector2 size = measure(text.substr(0, end), {}, 20);
      EXPECT_GT(size.x, width) << text << " up to " << end;
      EXPECT_EQ(size.y, 20);
      width = size.x;
    }
    EXPECT_NEAR(measure(text, {}, 40).x, 2 * width, 1e-9) << text;
    EXPECT_EQ(measure(text, {}, 20, 10000).x, width) << text;
  }
}

TEST_F(TextTest, ALabelAsWideAsItsTextNeitherWrapsNorCuts) {
  for (const std::string& text : SAMPLES) {
    for (const double size : {11.0, 14.0, 17.0, 33.0}) {
      const Vector2 extent = measure(text, {}, size);
      const ObjectRef box =
          label({extent.x + 0.1 + 0.2, extent.y},
                {Text = text, TextSize = size, TextWrap = true, TextEllipsis = true, PaddingLeft = Length{0, 0.3}});
      EXPECT_EQ(box->get(TextExtent).y, size) << text;
      EXPECT_NEAR(box->get(TextExtent).x, extent.x, 1e-9) << text;
      EXPECT_TRUE(box->get(TextFitsBox)) << text;
      EXPECT_FALSE(box->get(ShownText).ends_with("...")) << text;
    }
  }
}

TEST_F(TextTest, WrapsAtBlanksAndInsideAWordOnlyWhenItAloneIsTooWide) {
  const double room = measure("three four", {}, 20).x;
  EXPECT_EQ(linesOf("one two three four   five", room), (Log{"one two ", "three four   ", "five"}));
  EXPECT_EQ(linesOf("a\r\n\nb", room), (Log{"a", "", "b"}));

  const Log split = linesOf("so incomprehensibilities", room);
  ASSERT_EQ(split.size(), 4u);
  EXPECT_EQ(split[0], "so ");
  for (const std::string& line : split) EXPECT_LE(measure(line, {}, 20).x, room + 6) << line;

  EXPECT_GT(linesOf("สวัสดีชาวโลกสวัสดีชาวโลก", room).size(), 1u);
  EXPECT_EQ(linesOf("邀请好友一起玩", measure("邀请好", {}, 20).x),
            (Log{"邀请好", "友一", "起玩"}));  // no sign stands alone
  EXPECT_EQ(linesOf("終わりました。", measure("終わりまし", {}, 20).x), (Log{"終わりま", "した。"}));
  EXPECT_EQ(linesOf("시도해 주세요.", measure("시도해 주세", {}, 20).x), (Log{"시도해 ", "주세요."}));
  EXPECT_EQ(linesOf("ab", 0.001), (Log{"a", "b"}));  // at least one cluster a line
}

TEST_F(TextTest, ClustersStayTogether) {
  const std::vector<std::string> clusters = {"e\u0301", "🇩🇪",   "🇫🇷", "👩‍👩‍👧", "❤️", "กำ", "x", "\r\n",
                                             "각",      "\xFF", "y"};
  std::string text;
  for (const std::string& cluster : clusters) text += cluster;
  std::size_t at = 0;
  for (const std::string& cluster : clusters) {
    EXPECT_EQ(engine::nextCluster(text, at), at + cluster.size()) << cluster;
    EXPECT_EQ(engine::previousCluster(text, at + cluster.size()), at) << cluster;
    at += cluster.size();
  }
  EXPECT_EQ(engine::nextCluster(text, at), at);
  EXPECT_EQ(engine::previousCluster(text, 0), 0u);
}

TEST_F(TextTest, EndsWhatDoesNotFitWithDots) {
  const double room = measure("Family", {}, 20).x + measure("...", {}, 20).x;
  const auto shown = [&](std::string text, double height, bool isWrapped) {
    const ObjectRef box = label({room, height}, {Text = std::move(text), TextWrap = isWrapped, TextEllipsis = true});
    EXPECT_TRUE(box->get(TextFitsBox));
    return box->get(ShownText);
  };
  EXPECT_EQ(shown("Family matters", 20, false), "Family...");
  EXPECT_EQ(shown("Family", 20, false), "Family");
  EXPECT_EQ(shown("Family\nFamily matters", 45, true), "Family\nFamily...");
  EXPECT_EQ(shown("one two three four five", 20, true), "one t...");  // more than whole words
  EXPECT_GT(measure("one tw...", {}, 20).x, room);
  const std::string family = "👩‍👩‍👧";
  std::string families;
  for (int i = 0; i < 10; ++i) families += family;
  EXPECT_EQ(shown(families, 20, false).size() % family.size(), std::string("...").size());

  EXPECT_EQ(label({0, 20}, {Text = "Family", TextEllipsis = true})->get(ShownText), "...");
  EXPECT_EQ(label({room, 0}, {Text = "one two three four", TextWrap = true, TextEllipsis = true})->get(ShownText),
            "one t...");

  const ObjectRef free = label({10, 10}, {Text = "drawn \xFF beyond"});
  EXPECT_EQ(free->get(ShownText), "drawn \uFFFD beyond");
  EXPECT_FALSE(free->get(TextFitsBox));
}

TEST_F(TextTest, FitsTheLargestWholeSize) {
  const ObjectRef box = label({200, 50}, {Text = "Some words to fit", TextWrap = true, FitText = true});
  const double lines = std::round(box->get(TextExtent).y / engine.text().blockOf(*box)->size);
  const double size = box->get(TextExtent).y / lines;
  EXPECT_TRUE(box->get(TextFitsBox));
  EXPECT_GT(measure("Some words to fit", {}, size + 1, 200).y, 50);
  box->set(MaxTextSize = 9);
  EXPECT_EQ(box->get(TextExtent), measure("Some words to fit", {}, 9));
  box->set(MinTextSize = 60, MaxTextSize = 70);
  EXPECT_EQ(engine.text().blockOf(*box)->size, 60);
  EXPECT_FALSE(box->get(TextFitsBox));
}

TEST_F(TextTest, DoesNotFitByBreakingAWord) {
  const ObjectRef box = label({60, 100}, {Text = "Lighthouse Keepers", TextWrap = true, FitText = true});
  EXPECT_TRUE(box->get(TextFitsBox));
  const double size = engine.text().blockOf(*box)->size;
  EXPECT_LE(measure("Lighthouse", {}, size).x, 60);
  EXPECT_GT(measure("Lighthouse", {}, size + 1).x, 60);
}

TEST_F(TextTest, ABoxMasksPasswordsAndHintsWhileEmpty) {
  const ObjectRef box =
      add(Kind::TextBox, {0, 0, 200, 20}, {PlaceholderText = "Password", TextInputType = TextInput::Password});
  EXPECT_EQ(box->get(ShownText), "Password");
  box->set(Text = "pä 🇩🇪");
  EXPECT_EQ(box->get(ShownText), "••••");
  EXPECT_EQ(box->get(TextExtent), measure("••••", {.weight = FontWeight::Black}, 14));
}

TEST_F(TextTest, FindsTheCaretsPlaceAndThePlaceForIt) {
  const std::string text = "hello wörld\nab";
  const ObjectRef box =
      add(Kind::TextBox, {0, 0, 90, 100}, {Text = text, TextSize = 20, TextWrap = true, ManyLines = true});
  engine.layouter().update();
  double above = 0;
  for (std::size_t at = 0; at <= text.size(); at = at < text.size() ? engine::nextCluster(text, at) : at + 1) {
    const Rect caret = engine.text().caretAt(*box, at);
    EXPECT_GE(caret.min.y, above);
    above = caret.min.y;
    EXPECT_EQ(engine.text().offsetAt(*box, caret.min + Vector2{0.1, 10}), at);
  }
  EXPECT_EQ(above, 60);  // three lines in the middle of the box
  box->set(Text = "");
  EXPECT_EQ(engine.text().caretAt(*box, 0).min, (Vector2{45, 40}));
}

TEST_F(TextTest, AColourReshapesNothingAndATextDoes) {
  const ObjectRef box = label({100, 20}, {Text = "same"});
  engine.layouter().update();
  const auto block = engine.text().blockOf(*box);
  box->set(TextColor = rgb(1, 2, 3));
  EXPECT_EQ(engine.text().blockOf(*box), block);
  EXPECT_EQ(engine.text().layOut({.text = "same", .size = 20}), engine.text().layOut({.text = "same", .size = 20}));
  box->set(Text = "other");
  EXPECT_NE(engine.text().blockOf(*box), block);
}

}  // namespace
