#include "base/Table.h"

#include <algorithm>

#include "base/Error.h"
#include "base/Folders.h"

namespace {

std::vector<std::string_view> cut(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  while (true) {
    const std::size_t end = text.find(separator);
    pieces.push_back(text.substr(0, end));
    if (end == std::string_view::npos) return pieces;
    text.remove_prefix(end + 1);
  }
}

}  // namespace

Table Table::read(const std::string& file) { return Table(readFile(file)); }

Table::Table(std::string text) : _text(std::move(text)) {
  for (std::string_view line : cut(_text, '\n')) {
    if (line.ends_with('\r')) line.remove_suffix(1);
    if (line.empty()) continue;
    auto fields = cut(line, '\t');
    if (_columns.empty()) {
      _columns = std::move(fields);
      continue;
    }
    Row& row = _rows.emplace_back();
    row._table = this;
    row._fields = std::move(fields);
  }
}

std::string_view Table::Row::operator[](std::string_view column) const {
  const auto found = std::find(_table->_columns.begin(), _table->_columns.end(), column);
  if (found == _table->_columns.end()) throw Error("The table has no column " + std::string(column));
  const auto place = static_cast<std::size_t>(found - _table->_columns.begin());
  return place < _fields.size() ? _fields[place] : std::string_view();
}
