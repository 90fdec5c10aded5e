#include "host/authoring_tool/Csv.h"

#include <algorithm>
#include <array>
#include <map>
#include <set>
#include <tuple>

#include "base/Error.h"
#include "base/Text.h"
#include "base/Utf8.h"
#include "common/text/StringUtilities.h"
#include "common/text/Text.h"

namespace host {

namespace {

using engine::KvrEntry;

constexpr std::string_view BYTE_ORDER_MARK = "\xEF\xBB\xBF";

struct TextColumn {
  std::string_view name;
  std::string KvrEntry::*field;
};
constexpr std::array TEXT_COLUMNS = {TextColumn{"Key", &KvrEntry::Key}, TextColumn{"Source", &KvrEntry::Source},
                                     TextColumn{"Context", &KvrEntry::Context},
                                     TextColumn{"Example", &KvrEntry::Example}};

using Identity = std::tuple<std::string, std::string, std::string>;
Identity identityOf(const KvrEntry& entry) { return {entry.Key, entry.Source, entry.Context}; }

[[noreturn]] void fail(std::size_t line, const std::string& problem) {
  throw Failure("Line " + std::to_string(line) + " " + problem);
}

// Goes through a file cell by cell. What separates the first two also separates the others: where the comma is a
// decimal sign, spreadsheets write semicolons.
class Reader {
 public:
  explicit Reader(std::string_view text) : _rest(text) {
    const std::size_t end = text.find_first_of(",;\t\r\n");
    if (end != std::string_view::npos && (text[end] == ';' || text[end] == '\t')) _separator = text[end];
  }

  bool readRow(std::vector<std::string>& cells) {  // false at the end
    cells.clear();
    _rowLine = _line;
    if (_rest.empty()) return false;
    while (true) {
      const bool isQuoted = _rest.starts_with('"');
      cells.push_back(isQuoted ? readQuoted() : std::string());
      const std::string_view plain = take(endOfPlain());
      // Guessing what was meant could move texts into another language's column.
      if (isQuoted ? !plain.empty() : plain.find('"') != std::string_view::npos) {
        fail(_line, "has a stray quotation mark: inside a text it is written twice, and the text in quotation marks");
      }
      cells.back() += plain;
      if (!_rest.starts_with(_separator)) break;
      _rest.remove_prefix(1);
    }
    _rest.remove_prefix(_rest.starts_with("\r\n") ? 2 : std::min<std::size_t>(_rest.size(), 1));
    ++_line;
    return true;
  }
  std::size_t rowLine() const { return _rowLine; }  // where the last one began

 private:
  std::string readQuoted() {
    std::string cell;
    while (true) {
      _rest.remove_prefix(1);  // the quote
      const std::size_t end = _rest.find('"');
      if (end == std::string_view::npos) fail(_rowLine, "has a quotation mark without its other one");
      const std::string_view part = take(end);
      _line += static_cast<std::size_t>(std::count(part.begin(), part.end(), '\n'));
      cell += part;
      _rest.remove_prefix(1);
      if (!_rest.starts_with('"')) return cell;
      cell += '"';  // two of them stand for one
    }
  }
  std::size_t endOfPlain() const {
    const auto end =
        std::find_if(_rest.begin(), _rest.end(), [this](char c) { return c == _separator || c == '\n' || c == '\r'; });
    return static_cast<std::size_t>(end - _rest.begin());
  }
  std::string_view take(std::size_t length) {
    const std::string_view part = _rest.substr(0, length);
    _rest.remove_prefix(length);
    return part;
  }

  std::string_view _rest;
  char _separator = ',';
  std::size_t _line = 1, _rowLine = 1;
};

// The columns by name. Those of the entry's own texts may be written in any case, a language but once.
std::vector<std::string> readColumns(Reader& reader) {
  std::vector<std::string> columns;
  reader.readRow(columns);
  std::set<std::string> seen;
  for (std::string& column : columns) {
    column = std::string(TextUtility::Trim(trimCharacterFromEndString(column, "\u00A0")));  // nobody sees blanks there
    if (column.empty()) continue;
    const std::string name = lowered(column);
    if (!seen.insert(name).second) fail(1, "names the column " + column + " twice");
    for (const TextColumn& known : TEXT_COLUMNS) {
      if (name == lowered(known.name)) column = known.name;
    }
  }
  if (!seen.contains("key") && !seen.contains("source")) fail(1, "names neither the column Key nor the column Source");
  return columns;
}

void appendCell(std::string& csv, std::string_view text) {
  const bool isPlain = text.find_first_of(",\"\r\n") == std::string_view::npos;
  if (isPlain) {
    csv += text;
    return;
  }
  csv += '"';
  for (const char c : text) csv.append(c == '"' ? 2 : 1, c);
  csv += '"';
}

}  // namespace

engine::LocalizationTable readCsv(std::string_view text) {
  if (!isValidUtf8(text)) throw Failure("The file is not in UTF-8");
  if (text.starts_with(BYTE_ORDER_MARK)) text.remove_prefix(BYTE_ORDER_MARK.size());
  if (text.empty()) throw Failure("The file is empty");
  Reader reader(text);
  const std::vector<std::string> columns = readColumns(reader);

  engine::LocalizationTable table;
  table.hasExamples = std::ranges::find(columns, "Example") != columns.end();
  std::map<Identity, std::size_t> lines;
  for (std::vector<std::string> cells; reader.readRow(cells);) {
    KvrEntry entry;
    bool isBlank = true;
    for (std::size_t i = 0; i < cells.size(); ++i) {
      if (cells[i].empty()) continue;
      if (i >= columns.size() || columns[i].empty()) fail(reader.rowLine(), "has a cell without a column: " + cells[i]);
      const auto known = std::find_if(TEXT_COLUMNS.begin(), TEXT_COLUMNS.end(),
                                      [&](const TextColumn& column) { return column.name == columns[i]; });
      std::string& cell = known != TEXT_COLUMNS.end() ? entry.*known->field : entry.Values[columns[i]];
      cell = std::move(cells[i]);
      isBlank = false;
    }
    if (isBlank) continue;
    const auto [first, isNew] = lines.try_emplace(identityOf(entry), reader.rowLine());
    if (!isNew) {  // only one of them could be kept
      fail(reader.rowLine(), "has the key, source and context of line " + std::to_string(first->second));
    }
    table.entries.push_back(std::move(entry));
  }
  return table;
}

std::string writeCsv(const engine::LocalizationTable& table) {
  std::map<std::string, std::string_view> locales;  // as first spelled, by their names in lower case
  for (const KvrEntry& entry : table.entries) {
    for (const auto& [locale, text] : entry.Values) locales.try_emplace(lowered(locale), locale);
  }
  locales.erase("");
  for (const TextColumn& column : TEXT_COLUMNS) locales.erase(lowered(column.name));

  std::string csv(BYTE_ORDER_MARK);  // without it some spreadsheets take the file for another encoding
  const char* separator = "";
  for (const TextColumn& column : TEXT_COLUMNS) csv.append(std::exchange(separator, ",")).append(column.name);
  for (const auto& [name, locale] : locales) appendCell(csv += ',', locale);
  csv += "\r\n";
  std::set<Identity> written;
  for (const KvrEntry& entry : table.entries) {
    if (!written.insert(identityOf(entry)).second) continue;  // only the first one counts anywhere
    separator = "";
    for (const TextColumn& column : TEXT_COLUMNS) appendCell(csv += std::exchange(separator, ","), entry.*column.field);
    std::map<std::string, std::string_view> texts;
    for (const auto& [locale, text] : entry.Values) texts[lowered(locale)] = text;
    for (const auto& [name, locale] : locales) appendCell(csv += ',', texts[name]);
    csv += "\r\n";
  }
  return csv;
}

}  // namespace host
