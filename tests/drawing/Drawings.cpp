#include "drawing/Drawings.h"

#include <gtest/gtest.h>

#include "base/Folders.h"
#include "base/Table.h"

namespace {

TEST(Drawings, EveryPictureOfTheTableShowsSomething) {
  const drawing::Drawings drawings;
  const Table table = Table::read(dataFile("images.tsv"));
  for (const Table::Row& row : table.rows()) {
    const std::string_view name = row["image"];
    const auto* const size = drawings.find(name);
    ASSERT_TRUE(size) << name;
    const drawing::Bitmap bitmap =
        drawings.draw(name, std::min(64, static_cast<int>(size->width)), std::min(64, static_cast<int>(size->height)));
    EXPECT_TRUE(std::ranges::any_of(bitmap.pixels, [](std::uint32_t pixel) { return pixel >> 24 > 40; })) << name;
  }
}

TEST(Bitmap, ReadsWhatItWroteAndRefusesWhatIsNoPicture) {
  drawing::Bitmap bitmap(3, 2);
  bitmap.row(1)[2] = 0xFF102030;
  const std::string png = drawing::encodePng(bitmap);
  const auto read = drawing::decodePng(png);
  ASSERT_TRUE(read);
  EXPECT_EQ(read->width, 3);
  EXPECT_EQ(read->pixels, bitmap.pixels);
  std::string huge = png;  // 8,192 pixels each way
  for (const std::size_t at : {16, 20}) huge.replace(at, 4, std::string("\x00\x00\x20\x00", 4));
  for (const std::string& bytes : {std::string(), png.substr(0, 40), huge})
    EXPECT_FALSE(drawing::decodePng(bytes)) << bytes.size();
}

}  // namespace
