#pragma once

#include <unordered_map>
#include <vector>

#include "engine/painting/Originals.h"

namespace engine {

// Pictures at the sizes in use. They are made in the background; until then, and while a size changes from frame to
// frame, the nearest one stands in. What has not been drawn for the longest time is forgotten when there is too much.
class Pictures {
 public:
  Pictures(Originals& originals, Workers& workers);

  Vector2 sizeOf(const std::string& address);  // in its own pixels; 0 while it is not there
  Shared<Picture> get(const PictureUse& use);  // of any size, to be stretched; none while nothing is there
  void endFrame();
  void forgetOldest();  // when there is too much; also where nobody draws

  Signal<> changed;  // the next frame has something to draw

 private:
  struct Made {  // a use at one size
    Vector2 size;
    Shared<Picture> picture;               // none yet
    std::uint64_t since = 0, lastUse = 0;  // frames in which it was wanted without a break
    bool isOrdered = false;
  };
  struct Hash {
    std::size_t operator()(const PictureUse& use) const;
  };

  Shared<Picture> make(const PictureUse& use, const Original& original);  // none if it comes later
  Made& keep(const PictureUse& use, const Shared<Picture>& picture);

  Originals& _originals;
  Workers& _workers;
  Connection _decoded;
  Shared<Picture> _plainBox;                                      // for an address that means nothing
  std::unordered_map<PictureUse, std::vector<Made>, Hash> _made;  // by use, whatever its size
  Budget _bitmaps{96 << 20};
  double _drawnAtOnce = 0;  // pixels, in this frame
  bool _isMoving = false;   // a size was another one in the last frame
};

}  // namespace engine
