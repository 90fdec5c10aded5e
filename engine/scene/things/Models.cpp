/*
 * Loads the solids of each thing from a table, once, and hands them out by the thing's name.
 * readModels walks the rows in order and add turns a row into one part, or into two mirrored ones.
 */
#include "engine/scene/things/Models.h"

#include <map>

#include "base/Folders.h"
#include "base/Table.h"
#include "base/Text.h"

namespace engine {

namespace {

// Empty text gives the zero vector. Fewer than three numbers throw, as at() checks the index.
Vector3 vectorOf(std::string_view text) {
  if (text.empty()) return {};
  const std::vector<std::string_view> numbers = split(text, " ");
  const auto number = [&](std::size_t i) { return toNumber<double>(numbers.at(i)).value(); };
  return {number(0), number(1), number(2)};
}

void add(std::vector<Part>& parts, const Table::Row& row) {
  Part part{std::string(row["form"]), vectorOf(row["extent"]), vectorOf(row["place"]), vectorOf(row["turn"]),
            std::string(row["cover"])};
  bool hasTwin = false;
  const std::vector<std::string_view> more = split(row["more"], " ");
  for (std::size_t i = 0; i < more.size(); ++i) {
    if (more[i] == "Twin") hasTwin = true;
    // The number is the next word, as in "Round 0.5"; at() throws when it is missing.
    if (more[i] == "Round") part.roundness = toNumber<double>(more.at(i + 1)).value();
    if (more[i] == "Opacity") part.opacity = toNumber<double>(more.at(i + 1)).value();
  }
  parts.push_back(part);
  if (!hasTwin) return;
  // Mirrors in the plane x = 0: turn (10, 20, 30) becomes (10, -20, -30).
  part.place.x = -part.place.x;
  part.turn = {part.turn.x, -part.turn.y, -part.turn.z};
  parts.push_back(std::move(part));
}

std::map<std::string, std::vector<Part>, std::less<>> readModels() {
  std::map<std::string, std::vector<Part>, std::less<>> models;
  std::vector<Part>* parts = nullptr;
  const Table table = Table::read(dataFile("things.tsv"));
  for (const Table::Row& row : table.rows()) {
    // A blank name continues the thing above, so the first row needs one. A map's values stay
    // where they are as it grows, which keeps the pointer good.
    if (!row["thing"].empty()) parts = &models[std::string(row["thing"])];
    add(*parts, row);
  }
  return models;
}

}  // namespace

const std::vector<Part>& modelOf(std::string_view shape) {
  static const auto MODELS = readModels();
  static const std::vector<Part> NONE;
  const auto found = MODELS.find(shape);
  return found == MODELS.end() ? NONE : found->second;
}

}  // namespace engine
