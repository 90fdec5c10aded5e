#pragma once

#include <concepts>
#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "base/Folders.h"
#include "base/Table.h"
#include "base/Text.h"

namespace site {

// How a field of a table becomes a member.
void readField(std::string_view field, std::string& text);  // "\n" is a line break
template <class Word>
void readField(std::string_view field, std::vector<Word>& words) {  // between blanks
  for (const std::string_view word : split(field, " ")) words.emplace_back(std::string(word));
}
inline void readField(std::string_view field, bool& truth) { truth = field == "yes"; }
template <class N>
requires std::is_arithmetic_v<N>
void readField(std::string_view field, N& number) {  // an empty one leaves it as it is
  number = toNumber<N>(field).value_or(number);
}

template <class Record>
struct Column {
  template <class Owner, class Value>
  requires std::derived_from<Record, Owner> Column(std::string_view column, Value Owner::*member)
      : name(column), fill([member](Record& record, std::string_view field) { readField(field, record.*member); }) {}
  Column(std::string_view column, std::function<void(Record&, std::string_view)> read)
      : name(column), fill(std::move(read)) {}

  std::string_view name;
  std::function<void(Record&, std::string_view)> fill;
};

// The lines of data/world/TABLE.tsv: readRecords<Badge>("badges", {{"id", &Badge::id}, {"name", &Badge::name}}).
template <class Record>
std::vector<Record> readRecords(const std::string& table, std::initializer_list<Column<Record>> columns) {
  static std::map<std::string, std::vector<Record>> read;  // each test has a world of its own
  const auto [place, isNew] = read.try_emplace(table);
  std::vector<Record>& records = place->second;
  if (!isNew) return records;
  const Table file = Table::read(dataFile("world/" + table + ".tsv"));
  for (const Table::Row& row : file.rows()) {
    Record& record = records.emplace_back();
    for (const Column<Record>& column : columns) column.fill(record, row[column.name]);
  }
  return records;
}

}  // namespace site
