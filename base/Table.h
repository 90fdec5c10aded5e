#pragma once

#include <string>
#include <string_view>
#include <vector>

// A file of lines with tabs between their fields; the first line names the columns.
class Table {
 public:
  class Row {
   public:
    // "" for a field that the line lacks; throws for an unknown column.
    std::string_view operator[](std::string_view column) const;

   private:
    friend class Table;
    const Table* _table = nullptr;
    std::vector<std::string_view> _fields;
  };

  static Table read(const std::string& file);  // throws Failure
  explicit Table(std::string text);
  Table(Table&& other) = delete;

  const std::vector<Row>& rows() const { return _rows; }

 private:
  std::string _text;
  std::vector<std::string_view> _columns;
  std::vector<Row> _rows;
};
