#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "base/Signal.h"

namespace engine {

// Text by key that survives a restart, once it has a file. Programs that run at once may share the file: of one key the
// last value written stays, and each reads what the others wrote when it starts anew.
class Storage {
 public:
  Storage() = default;
  Storage(const Storage&) = delete;
  Storage& operator=(const Storage&) = delete;
  ~Storage();

  // Reads what it holds; a damaged one is kept beside it under another name. Throws for one that cannot be read, which
  // then stays as it is.
  void open(std::string file);

  std::string get(const std::string& key) const;  // "" for none
  void set(const std::string& key, std::string value);
  void flush();  // writes what has changed, as a whole or not at all; throws if it cannot
  Signal<const std::string&, const std::string&> changed;

 private:
  using Values = std::map<std::string, std::string>;
  static std::optional<Values> read(const std::string& file);  // nothing: there is no good one

  std::string _file;
  Values _values;
  std::set<std::string> _changed;  // keys set since the last write
};

// Text by key that the program shares with its host; never written to disk.
class Memory {
 public:
  std::optional<std::string> get(const std::string& key) const;
  void set(const std::string& key, std::string value);  // calls who is bound to the key
  void remove(const std::string& key);                  // calls nobody
  [[nodiscard]] Connection bind(const std::string& key, std::function<void(const std::string&)> call, bool now = false);
  void fire(const std::string& key);  // calls who is bound to it with its value, "" for none

 private:
  std::map<std::string, std::string> _values;
  std::map<std::string, Signal<const std::string&>> _bound;
};

}  // namespace engine
