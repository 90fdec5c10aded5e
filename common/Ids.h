#pragma once

#include <algorithm>
#include <functional>
#include <ostream>
#include <string>
#include <string_view>
#include <utility>

#include "base/Text.h"

// The id of one kind of thing, with all the digits that the service gave. It serves as a text and is made from one, but
// never serves as another kind's id.
template <class Kind>
class Id : public std::string {
 public:
  Id() = default;
  Id(std::string text) : std::string(std::move(text)) {}  // NOLINT
  Id(const char* text) : std::string(text) {}             // NOLINT
  template <class Other>
  Id(const Id<Other>& other) = delete;

  friend void PrintTo(const Id& id, std::ostream* out) { *out << '"' << id << '"'; }  // what a failed test shows
};

template <class A, class B>
requires(!std::is_same_v<A, B>) bool operator==(const Id<A>& a, const Id<B>& b) = delete;

template <class Kind>
struct std::hash<Id<Kind>> : std::hash<std::string> {};

using AssetId = Id<struct AssetKind>;
using BundleId = Id<struct BundleKind>;
using ConversationId = Id<struct ConversationKind>;
using GroupId = Id<struct GroupKind>;
using OutfitId = Id<struct OutfitKind>;
using PlaceId = Id<struct PlaceKind>;
using UniverseId = Id<struct UniverseKind>;  // of a game, which has one or more places
using UserId = Id<struct UserKind>;

// The host says "0" or less of what has never been published.
inline bool isPublished(std::string_view id) {
  return !id.empty() && id != "0" && std::all_of(id.begin(), id.end(), isDigit);
}
