/*
 * Remembers results by text and style in two generations: a result found in the older one is
 * entered in the recent one again, and a full recent one replaces the older, so at most 8000
 * entries are kept.
 */
#pragma once

#include <cstddef>
#include <initializer_list>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>

namespace engine {

// What was made of a text in some style. What nobody asked for lately goes.
template <class Made>
class TextCache {
 public:
  template <class Make>
  std::shared_ptr<const Made> get(std::string_view text, std::initializer_list<double> style, Make make) {
    // The raw bytes of the numbers come first, so one cache must get the same count of them each
    // time.
    std::string key(reinterpret_cast<const char*>(style.begin()), style.size() * sizeof(double));
    key += text;
    if (const auto found = _recent.find(key); found != _recent.end()) return found->second;
    const auto older = _older.find(key);
    auto made = older != _older.end() ? older->second : std::make_shared<const Made>(make());
    if (_recent.size() >= LIMIT) _older = std::exchange(_recent, {});
    _recent.emplace(std::move(key), made);
    return made;
  }

 private:
  static constexpr std::size_t LIMIT = 4000;
  std::unordered_map<std::string, std::shared_ptr<const Made>> _recent, _older;
};

}  // namespace engine
