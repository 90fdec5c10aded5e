#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "base/Json.h"

// Reading what a service answered. What a reply must hold and lacks is a failure of its request.
inline const Json::List& listIn(const Json& reply, std::string_view name) {
  const Json& list = reply[name];
  if (!list.isList()) throw JsonError("The reply has no list \"" + std::string(name) + "\"");
  return list.items();
}

inline std::string idIn(const Json& record, std::string_view name) {
  if (const auto id = record[name].id()) return *id;
  throw JsonError("The reply has no id \"" + std::string(name) + "\"");
}
