#include "engine/host/Storage.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>

#include "base/Error.h"
#include "base/Folders.h"
#include "base/Json.h"

namespace engine {

namespace {

std::filesystem::path folderOf(const std::string& file) { return std::filesystem::absolute(file).parent_path(); }

// While it lives, no other storage reads or writes in the file's folder. A folder that cannot be locked is used as it
// is.
class Turn {
 public:
  explicit Turn(const std::string& file) : _folder(::open(folderOf(file).c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC)) {
    while (::flock(_folder, LOCK_EX) != 0 && errno == EINTR) {
    }
  }
  Turn(const Turn&) = delete;
  Turn& operator=(const Turn&) = delete;
  ~Turn() {
    if (_folder >= 0) ::close(_folder);
  }

 private:
  int _folder;
};

}  // namespace

Storage::~Storage() {
  guarded([&] { flush(); });
}

void Storage::open(std::string file) {
  flush();
  _values.clear();
  _changed.clear();
  _file.clear();  // one that cannot be read is not written either
  const Turn turn(file);
  _values = read(file).value_or(Values());
  _file = std::move(file);
}

std::optional<Storage::Values> Storage::read(const std::string& file) {
  if (!std::filesystem::exists(file)) return std::nullopt;
  const std::string contents = readFile(file);
  try {
    const Json stored = Json::parse(contents);
    if (!stored.isRecord()) throw JsonError("No record");
    Values values;
    for (const auto& [key, value] : stored.members()) values[key] = value.text().value_or("");
    return values;
  } catch (const JsonError&) {
    std::filesystem::rename(file, file + ".damaged");
    return std::nullopt;
  }
}

std::string Storage::get(const std::string& key) const {
  const auto found = _values.find(key);
  return found == _values.end() ? std::string() : found->second;
}

void Storage::set(const std::string& key, std::string value) {
  _changed.insert(key);  // also to what it is here: another program may have written something else
  const auto [place, isNew] = _values.try_emplace(key, value);
  if (!isNew) {
    if (place->second == value) return;
    place->second = value;
  }
  changed.fireGuarded(key, value);
}

void Storage::flush() {
  if (_file.empty() || _changed.empty()) return;
  std::filesystem::create_directories(folderOf(_file));
  const Turn turn(_file);
  const std::optional<Values> stored = read(_file);
  Values values = stored.value_or(_values);
  for (const std::string& key : _changed) values[key] = _values.at(key);
  if (values != stored) writeFile(_file, Json::record(Json::Record(values.begin(), values.end())).dump(), true);
  _changed.clear();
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
