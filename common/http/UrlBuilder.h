#pragma once

#include <map>
#include <string>
#include <string_view>

#include "common/http/Url.h"

// Addresses by pattern: "games:games/{universeId}/votes?{height|150}&ids={ids}#top". What stands before the ":" names a
// service of the site, or it is the scheme of a whole address. Every piece is percent-encoded; empty ones are left out.
//   {name}      is a value that must be given. A list gives several path elements, or its parameter several times.
//   {name|150}  is 150 unless it is given, {name|} nothing.
//   {name}      alone in the query stands for name={name}.
namespace UrlBuilder {

using Input = std::map<std::string, QueryParameter>;
std::string build(std::string_view pattern, const Input& input = {});
std::string addQueryString(std::string_view url, const Input& query);

std::string inOrder(std::string_view pattern, const std::vector<QueryParameter>& values);  // as the pattern names them

}  // namespace UrlBuilder

// A pattern and the kinds of its values: `profile(userId)`.
template <class... Values>
class UrlPattern {
 public:
  constexpr UrlPattern(const char* pattern) : _pattern(pattern) {}  // NOLINT
  std::string operator()(const Values&... values) const { return UrlBuilder::inOrder(_pattern, {values...}); }

 private:
  std::string_view _pattern;
};
