#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "base/Signal.h"

namespace engine {

// Text by key that survives a restart, once it has a file.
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
  std::string _file;
  std::map<std::string, std::string> _values;
  bool _isDirty = false;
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
