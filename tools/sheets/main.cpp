// Draws the app's small pictures and packs them into sprite sheets at the scales 1, 2 and 3, with a table for each
// scale. Usage: sheets FOLDER
#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <string>
#include <vector>

#include "base/Error.h"
#include "base/Folders.h"
#include "base/Table.h"
#include "drawing/Bitmap.h"
#include "drawing/Drawings.h"

namespace {

struct Image {
  std::string name;
  int width = 0, height = 0;
  int x = 0, y = 0;
  std::size_t sheet = 0;
};

// Fills rows from the top, the highest images first, one pixel apart.
class Packer {
 public:
  explicit Packer(int side) : _side(side) {}

  void place(Image& image) {
    for (image.sheet = 0; image.sheet < _sheets.size(); ++image.sheet) {
      if (fits(_sheets[image.sheet], image)) return;
    }
    _sheets.emplace_back();
    if (!fits(_sheets.back(), image)) throw Failure(image.name + " is larger than a sheet");
  }
  std::size_t sheets() const { return _sheets.size(); }

 private:
  static constexpr int GAP = 1;
  struct Row {
    int top = 0, height = 0, filled = 0;
  };
  bool fits(std::vector<Row>& rows, Image& image) const {
    for (Row& row : rows) {
      if (image.height > row.height || row.filled + image.width > _side) continue;
      return put(row, image);
    }
    const int top = rows.empty() ? 0 : rows.back().top + rows.back().height + GAP;
    if (top + image.height > _side || image.width > _side) return false;
    return put(rows.emplace_back(Row{top, image.height}), image);
  }
  static bool put(Row& row, Image& image) {
    image.x = row.filled;
    image.y = row.top;
    row.filled += image.width + GAP;
    return true;
  }

  int _side;
  std::vector<std::vector<Row>> _sheets;
};

void copy(const drawing::Bitmap& image, drawing::Bitmap& sheet, int x, int y) {
  for (int row = 0; row < image.height; ++row) std::copy_n(image.row(row), image.width, sheet.row(y + row) + x);
}

// One root's images at one scale: its sheets as files, its lines in the table.
void makeSheets(const drawing::Drawings& drawings, const std::string& root, std::vector<Image> images, int scale,
                const std::filesystem::path& folder, std::map<std::string, std::string>& lines) {
  for (Image& image : images) {
    const drawing::Drawings::Size size = *drawings.find(image.name);
    image.width = static_cast<int>(size.width) * scale;
    image.height = static_cast<int>(size.height) * scale;
  }
  std::ranges::sort(images, [](const Image& a, const Image& b) {
    return std::tuple(-a.height, -a.width, a.name) < std::tuple(-b.height, -b.width, b.name);
  });
  const int side = scale == 3 ? 1024 : 512;
  Packer packer(side);
  for (Image& image : images) packer.place(image);
  std::vector<drawing::Bitmap> sheets(packer.sheets(), drawing::Bitmap(side, side));
  const std::string begin = root + "/img_set_" + std::to_string(scale) + "x_";
  for (const Image& image : images) {
    copy(drawings.draw(image.name, image.width, image.height), sheets[image.sheet], image.x, image.y);
    std::string& line = lines[image.name];
    for (const int number : {image.x, image.y, image.width, image.height}) line += std::to_string(number) + "\t";
    line += begin + std::to_string(image.sheet + 1);
  }
  std::filesystem::create_directories(folder / root);
  for (std::size_t i = 0; i < sheets.size(); ++i)
    writePng(sheets[i], folder / (begin + std::to_string(i + 1) + ".png"));
}

void run(const std::filesystem::path& folder) {
  constexpr std::string_view SAME = "same picture as ";
  const Table table = Table::read(dataFile("images.tsv"));
  std::map<std::string, std::vector<Image>> roots;
  std::map<std::string, std::string> twins;  // a name and the one whose place it shares
  for (const Table::Row& row : table.rows()) {
    const std::string name(row["image"]);
    const std::string root = name.substr(0, name.find('/'));
    if (root != "UniApp" && root != "AE") continue;
    if (row["note"].starts_with(SAME)) {
      const std::string_view other = row["note"].substr(SAME.size());
      twins[name] = other.substr(0, other.find(';'));
    } else {
      roots[root].push_back({name});
    }
  }

  std::filesystem::create_directories(folder);
  const drawing::Drawings drawings;
  for (const int scale : {1, 2, 3}) {
    std::map<std::string, std::string> lines;
    for (const auto& [root, images] : roots) makeSheets(drawings, root, images, scale, folder, lines);
    for (const auto& [name, other] : twins) lines[name] = lines.at(other);
    std::ofstream out(folder / (std::to_string(scale) + "x.tsv"));
    out << "image\tx\ty\twidth\theight\tsheet\n";
    for (const auto& [name, line] : lines) out << name << '\t' << line << '\n';
    if (!out.flush()) throw Failure("Cannot write the table of sheets");
  }
}

}  // namespace

int main(int count, char** arguments) {
  try {
    if (count != 2) throw Failure("Usage: sheets FOLDER");
    run(arguments[1]);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
