#pragma once

#include "base/Shared.h"
#include "packages/gamepad/Selected.h"
#include "packages/vuxel/Component.h"
#include "shell/games/Place.h"

namespace shell {

struct VoteViewProps {
  PlaceId placeId = {};
  ObjectRef below = {};  // where a push down leads; empty: to what is nearest
  Attributes attributes = {};
  Shared<Place> place = {};  // from the store
  bool isLoading = false, isPosting = false;
  bool operator==(const VoteViewProps&) const = default;
};

// What people think of a game, between two thumbs with which whoever has played it can say so, too. 394x114.
class VoteView : public vuxel::Component<VoteViewProps> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  vuxel::Element render() override;
  vuxel::Element thumb(bool isUp, double x) const;
  void vote(bool isUp) const;

  gamepad::Selected _refusal{*this};  // says why one cannot vote, in place of all else
};

bool canVote(const Shared<Place>& place);  // else one must play it first

}  // namespace shell
