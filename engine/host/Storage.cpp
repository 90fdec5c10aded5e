#include "engine/host/Storage.h"

#include <filesystem>

#include "base/Error.h"
#include "base/Folders.h"
#include "base/Json.h"

namespace engine {

Storage::~Storage() {
  guarded([&] { flush(); });
}

void Storage::open(std::string file) {
  flush();
  _values.clear();
  _file.clear();  // one that cannot be read is not written either
  if (std::filesystem::exists(file)) {
    const std::string contents = readFile(file);
    try {
      const Json stored = Json::parse(contents);
      if (!stored.isRecord()) throw JsonError("No record");
      for (const auto& [key, value] : stored.members()) _values[key] = value.text().value_or("");
    } catch (const JsonError&) {
      _values.clear();
      std::filesystem::rename(file, file + ".damaged");
    }
  }
  _file = std::move(file);
}

std::string Storage::get(const std::string& key) const {
  const auto found = _values.find(key);
  return found == _values.end() ? std::string() : found->second;
}

void Storage::set(const std::string& key, std::string value) {
  const auto [place, isNew] = _values.try_emplace(key, value);
  if (!isNew) {
    if (place->second == value) return;
    place->second = value;
  }
  _isDirty = true;
  changed.fireGuarded(key, value);
}

void Storage::flush() {
  if (_file.empty() || !_isDirty) return;
  Json::Record contents(_values.begin(), _values.end());
  std::filesystem::create_directories(std::filesystem::absolute(_file).parent_path());
  writeFile(_file, Json::record(std::move(contents)).dump(), true);
  _isDirty = false;
}

std::optional<std::string> Memory::get(const std::string& key) const {
  const auto found = _values.find(key);
  return found == _values.end() ? std::nullopt : std::optional(found->second);
}

void Memory::set(const std::string& key, std::string value) {
  _values[key] = std::move(value);
  fire(key);
}

void Memory::remove(const std::string& key) { _values.erase(key); }

Connection Memory::bind(const std::string& key, std::function<void(const std::string&)> call, bool now) {
  if (now) call(get(key).value_or(""));
  return _bound[key].connect(std::move(call));
}

void Memory::fire(const std::string& key) {
  const std::string value = get(key).value_or("");  // a listener may change it
  if (const auto bound = _bound.find(key); bound != _bound.end()) bound->second.fireGuarded(value);
}

}  // namespace engine
