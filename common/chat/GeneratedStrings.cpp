/*
 * Scans a table, read from its file on the first call whatever the locale, and answers with the
 * first row whose id matches.
 */
#include "common/chat/GeneratedStrings.h"

#include "base/Folders.h"
#include "base/Table.h"

std::optional<std::string_view> GeneratedStrings(std::string_view id, std::string_view locale) {
  static const Table TABLE = Table::read(dataFile("texts-chat-es.tsv"));
  if (locale != "es") return {};
  for (const Table::Row& row : TABLE.rows()) {
    if (row["id"] == id) return row["text"];
  }
  return {};
}
