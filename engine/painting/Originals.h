#pragma once

#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/Promise.h"
#include "base/Shared.h"
#include "drawing/Drawings.h"
#include "engine/ObjectRef.h"
#include "engine/Tasks.h"
#include "engine/Workers.h"
#include "engine/painting/Budget.h"
#include "engine/painting/Picture.h"

class Engine;
class Object;

namespace engine {

// What an address stands for. A drawing is one of the client's own, which has no file.
struct Original {
  enum class Kind { Missing, Coming, Drawing, File, Unknown };
  Kind kind = Kind::Missing;
  Vector2 size;              // in its own pixels, once it is here
  Shared<std::string> file;  // a PNG
};

// Pictures by address, as they are before they are brought to a size. Files are decoded in the background, those that
// are seen first; those that have not been seen for the longest time are forgotten when there are too many.
class Originals : public TaskOwner {
 public:
  Originals(Engine& engine, Workers& workers) : _engine(engine), _workers(workers) {}

  void imageChanged(Object& object);  // loads what it wants; its IsLoaded turns true in a later frame
  bool isLoaded(const Object& object) const;
  Promise<Done> preload(std::string address);  // ends after the attempt, whatever came of it

  const Original& see(const std::string& address);  // in the frame that is drawn now; loads what was forgotten
  std::uint64_t frame() const { return _frame; }    // the number of that frame
  void endFrame();
  Shared<drawing::Drawings> drawings();

  Signal<const std::string&, const Shared<Picture>&> decoded;  // an address and all of its picture
  Signal<> changed;  // one that is seen came, or one that got lost may be asked for again

 private:
  struct Entry : Original {
    std::uint64_t lastSeen = 0;
    std::uint64_t order = 0;  // for the workers
    int losses = 0;           // on its way here, one after another
    Timer pause;              // after a loss: whoever sees it then asks again
    std::vector<ObjectRef> waiting;
  };
  Entry& start(const std::string& address);
  Promise<Done> load(std::string address, std::string url);
  void lose(const std::string& address);
  void decode(const std::string& address, Shared<std::string> file);
  void arrived(const std::string& address, const Shared<std::string>& file, const Shared<Picture>& picture);
  void tellLater(const ObjectRef& object, const std::string& address);

  Engine& _engine;
  Workers& _workers;
  Shared<drawing::Drawings> _drawings;
  std::unordered_map<std::string, Entry> _entries;
  Budget _files{32 << 20};
  std::uint64_t _frame = 2;                                // what was never seen, 0, lies long ago
  std::vector<std::pair<ObjectRef, std::string>> _loaded;  // an object and its picture, still to be told
};

}  // namespace engine
