#pragma once

#include <memory>
#include <utility>

#include "base/Json.h"
#include "base/Shared.h"

// What a page or an overlay is opened with. Each kind has a struct of its own:
//   struct GameDetailArguments : Arguments { std::string source; };
// A kind that the host may send too says how to read it: `static GameDetailArguments fromJson(const Json& record)`.
struct Arguments {
  virtual ~Arguments() = default;
};

struct HostArguments final : Arguments {  // as the host sent them
  explicit HostArguments(Json sent) : record(std::move(sent)) {}
  Json record;
};

// The arguments as one kind. Null when there are none or they are of another kind, which every reader must bear: links
// and host events open pages without them.
template <class T>
Shared<T> as(const Shared<Arguments>& arguments) {
  if constexpr (requires(const Json& record) { T::fromJson(record); }) {
    if (const auto* const sent = dynamic_cast<const HostArguments*>(arguments.get()))
      return share(T::fromJson(sent->record));
  }
  return std::dynamic_pointer_cast<const T>(arguments);
}
