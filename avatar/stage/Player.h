#pragma once

#include <map>
#include <optional>
#include <vector>

#include "common/Ids.h"
#include "common/catalog/AssetType.h"
#include "engine/Owner.h"

namespace avatar {

struct Movement {                        // what a figure does
  AssetId asset = {};                    // "": its own
  AssetType kind = AssetType::IdleAnim;  // as which
  bool operator==(const Movement&) const = default;
};

// Moves the figure. A movement has variants, the heaviest of which comes first; at the end of a run another one may
// follow, by weight, and after every fourth the next kind that belongs to it.
class Player final : public Owner {
 public:
  void enter(Object* humanoid);  // another figure; null: none
  void play(const Movement& movement);
  void lookAround(const Movement& idle, const Movement& then);  // once, as the idle has it
  const Movement& movement() const { return _movement; }
  void holdTool(bool isInHand);  // beside everything else
  Signal<bool> swims;

 private:
  using Sets = std::vector<ObjectRef>;  // of animations

  Promise<Sets> load(Movement movement);
  Promise<ObjectRef> fetch(AssetId asset);
  Promise<Done> begin(Movement movement, std::optional<Movement> idle = {});
  void start(const ObjectRef& animation, double fade);
  void next();

  ObjectRef _humanoid, _own, _playing, _track, _tool;
  std::map<AssetId, ObjectRef> _fetched;
  Movement _movement;
  Sets _sets;
  std::size_t _set = 0;
  int _runs = 0;
  bool _isLookingAround = false, _isSwimming = false;
  Connection _run;
  Newest _plays;
};

}  // namespace avatar
