#pragma once

#include <functional>
#include <string>

namespace engine {

// What people copy, within a program and from one to another.
class Clipboard {
 public:
  std::string get() const { return _read ? _read() : _text; }
  void set(const std::string& text) { _write ? _write(text) : void(_text = text); }

  // The system's stands behind it from now on.
  void share(std::function<std::string()> read, std::function<void(const std::string&)> write) {
    _read = std::move(read);
    _write = std::move(write);
  }

 private:
  std::string _text;
  std::function<std::string()> _read;
  std::function<void(const std::string&)> _write;
};

}  // namespace engine
