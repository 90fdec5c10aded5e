#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/Json.h"

// Reading what a service answered. What a reply must hold and lacks is a failure of its request.

inline std::string idIn(const Json& record, std::string_view name) {
  if (const auto id = record[name].id()) return *id;
  throw JsonError("The reply has no id \"" + std::string(name) + "\"");
}
inline std::string textIn(const Json& record, std::string_view name) {
  if (const auto text = record[name].text()) return *text;
  throw JsonError("The reply has no text \"" + std::string(name) + "\"");
}
// "" for none.
inline std::string textIfAny(const Json& record, std::string_view name) { return record[name].text().value_or(""); }

// What `read` makes of each entry. One that lacks what it must hold is left out: it shall not cost the others.
template <class Read>
std::vector<std::invoke_result_t<Read, const Json&>> recordsIn(const Json& list, Read read) {
  if (!list.isList()) throw JsonError("The reply has no list where one must be");
  std::vector<std::invoke_result_t<Read, const Json&>> records;
  for (const Json& entry : list.items()) {
    try {
      records.push_back(read(entry));
    } catch (const JsonError&) {
    }
  }
  return records;
}
