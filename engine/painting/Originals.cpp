#include "engine/painting/Originals.h"

#include <algorithm>
#include <cmath>
#include <filesystem>

#include "base/Folders.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/web/Web.h"
#include "engine/web/isRefusal.h"

namespace engine {

namespace {

struct LoadState : ObjectPart {
  bool isLoaded = false;
};

void setLoaded(Object& object, bool isLoaded) {
  if (!object.imagePart) object.imagePart = std::make_unique<LoadState>();
  if (std::exchange(static_cast<LoadState&>(*object.imagePart).isLoaded, isLoaded) != isLoaded) {
    object.fire(changed(IsLoaded));
  }
}

// Of one of the client's sprite sheets; "" for any other address.
std::string fileOf(const std::string& address) {
  constexpr std::string_view SHEETS = "kvrasset://textures/ui/ImageSet/";
  if (!address.starts_with(SHEETS) || address.find("..") != std::string::npos) return {};
  const std::string file = builtFile("ImageSet/" + address.substr(SHEETS.size()));
  return std::filesystem::is_regular_file(file) ? file : std::string();
}

}  // namespace

void Originals::imageChanged(Object& object) {
  const std::string& address = object.peek(Image);
  setLoaded(object, false);
  if (address.empty()) return;
  Entry& entry = start(address);
  if (entry.kind == Original::Kind::Coming) {
    entry.waiting.push_back(object.ref());
  } else if (entry.kind != Original::Kind::Unknown) {
    tellLater(object.ref(), address);
  }
}

bool Originals::isLoaded(const Object& object) const {
  return object.imagePart && static_cast<const LoadState&>(*object.imagePart).isLoaded;
}

Promise<Done> Originals::preload(std::string address) {
  start(address);
  do {
    co_await nextFrame();
  } while (_entries[address].kind == Original::Kind::Coming);
  co_return Done{};
}

const Original& Originals::see(const std::string& address) {
  const auto found = _entries.find(address);  // one that could not be loaded is not asked for in each frame
  Entry& entry = found == _entries.end() ? start(address) : found->second;
  const bool isNew = entry.lastSeen + 1 < _frame;
  entry.lastSeen = _frame;
  if (entry.losses > 0 && !entry.pause.isPending()) start(address);
  if (entry.kind != Original::Kind::Coming) return entry;
  if (entry.order != 0) {
    _workers.urge(entry.order, _frame);
  } else if (isNew) {
    _engine.web().urge(_engine.host().content.webAddress(address), _frame);
  }
  return entry;
}

Originals::Entry& Originals::start(const std::string& address) {
  Entry& entry = _entries[address];
  if (entry.kind != Original::Kind::Missing) return entry;
  if (const auto* const size = drawings()->find(address)) {
    entry.kind = Original::Kind::Drawing;
    entry.size = {size->width, size->height};
  } else if (const std::string file = fileOf(address); !file.empty()) {
    decode(address, share(readFile(file)));
  } else if (std::string url = _engine.host().content.webAddress(address); !url.empty()) {
    entry.kind = Original::Kind::Coming;
    static_cast<void>(load(address, std::move(url)));
  } else {
    entry.kind = Original::Kind::Unknown;
    entry.size = {1, 1};
  }
  return entry;
}

Promise<Done> Originals::load(std::string address, std::string url) {
  try {
    decode(address, co_await _engine.web().getPicture(std::move(url)));
  } catch (const Failure& failure) {  // a missing picture is no error; who wants it next asks again
    isRefusal(failure) ? arrived(address, nullptr, nullptr) : lose(address);
  }
  co_return Done{};
}

void Originals::lose(const std::string& address) {
  constexpr double LONGEST_PAUSE = 60;  // in seconds
  Entry& entry = _entries[address];
  entry.kind = Original::Kind::Missing;
  std::erase_if(entry.waiting, [](const ObjectRef& object) { return !object; });
  entry.pause = after(std::min(std::ldexp(1, ++entry.losses), LONGEST_PAUSE), [this] { changed.fire(); });
}

void Originals::decode(const std::string& address, Shared<std::string> file) {
  Entry& entry = _entries[address];
  entry.kind = Original::Kind::Coming;
  entry.order = _workers.order(entry.lastSeen, [this, address, file = std::move(file)] {
    const Shared<Picture> picture = decodePicture(*file);
    return [this, address, file, picture] { arrived(address, file, picture); };
  });
}

void Originals::arrived(const std::string& address, const Shared<std::string>& file, const Shared<Picture>& picture) {
  Entry& entry = _entries[address];
  const std::vector<ObjectRef> waiting = std::exchange(entry.waiting, {});
  entry.order = 0;
  entry.losses = 0;
  entry.kind = picture ? Original::Kind::File : Original::Kind::Missing;
  if (!picture) return;
  entry.size = {double(picture->bitmap.width), double(picture->bitmap.height)};
  entry.file = file;
  _files.add(file->size());
  decoded.fire(address, picture);
  if (entry.lastSeen + 1 >= _frame) changed.fire();
  for (const ObjectRef& object : waiting) tellLater(object, address);
}

void Originals::tellLater(const ObjectRef& object, const std::string& address) {
  _loaded.emplace_back(object, address);
  if (_loaded.size() > 1) return;
  _engine.arrive(_engine.ask(), [this] {
    for (const auto& [loaded, what] : std::exchange(_loaded, {})) {
      if (loaded && loaded->peek(Image) == what) setLoaded(*loaded, true);  // unless it shows another one by now
    }
  });
}

void Originals::endFrame() {
  const std::uint64_t frame = _frame++;
  const auto last = _files.lastToForget([this] {
    Budget::Ages ages;
    for (const auto& [address, entry] : _entries) {
      if (entry.file) ages.emplace_back(entry.lastSeen, entry.file->size());
    }
    return ages;
  });
  if (!last) return;
  std::erase_if(_entries, [&](const auto& item) {
    const Entry& entry = item.second;
    if (!entry.file || entry.lastSeen > *last || entry.lastSeen == frame) return false;
    _files.remove(entry.file->size());
    return true;
  });
}

Shared<drawing::Drawings> Originals::drawings() {
  if (!_drawings) _drawings = std::make_shared<drawing::Drawings>();
  return _drawings;
}

}  // namespace engine
