#include "common/http/PageCursor.h"

#include <gtest/gtest.h>

namespace {

TEST(PageCursor, EndsWithTheListAndWithAServiceThatRepeatsItself) {
  EXPECT_FALSE(PageCursor().isAtEnd());
  const PageCursor second = PageCursor().after("a", true);
  EXPECT_EQ(second.text(), "a");
  EXPECT_FALSE(second.after("b", false).isAtEnd());  // an empty page between two
  EXPECT_FALSE(second.after("a", true).isAtEnd());
  EXPECT_TRUE(second.after("a", false).isAtEnd());
  EXPECT_TRUE(second.after("", true).isAtEnd());
}

TEST(PageCursor, EndsWhereTheServiceDoesNot) {
  PageCursor page;
  int pages = 0;
  for (; !page.isAtEnd(); page = page.after(std::to_string(pages), true)) ++pages;
  EXPECT_EQ(pages, 1000);
  EXPECT_TRUE(page.isCutOff());
}

}  // namespace
