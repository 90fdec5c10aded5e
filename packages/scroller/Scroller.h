#pragma once

#include <optional>
#include <vector>

#include "base/Callback.h"
#include "packages/vuxel/Component.h"

namespace scroller {

struct ScrollerProps {
  vuxel::Children items = {};  // by their ids, from top to bottom
  double padding = 0;          // between them

  // Asked for when an end of the list is less than a window away: at once when the list is short or empty, and again
  // once it has grown or the reader has come back.
  Callback<void()> loadNext = {}, loadPrevious = {};

  std::optional<int> focusIndex = {};  // from 1: the item to start at; without one the last
  int focusLock = 0;                   // another number brings it into view again
  Attributes attributes = {};          // the scrolling frame's
  bool operator==(const ScrollerProps&) const = default;
};

// An endless list. An item keeps its element while others come, go or change places, and what the reader sees stays
// where it is. Only a list that stands at its newest end, with nothing to load beyond, follows what is added there:
// that end is the top with a `focusIndex`, else the bottom. Short lists lie there, too.
//
//   Children rows;
//   for (const auto& message : messages) rows.push_back({message->id, make<MessageRow>({.message = message})});
//   return make<Scroller>({.items = rows, .loadPrevious = [this] { run(_pages.getPrevious()); }});
class Scroller : public vuxel::Component<ScrollerProps> {
  vuxel::Element render() override;
  void didMount() override { follow(); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;

  struct Row {
    ObjectRef object;
    double top = 0;  // from the top of the list
  };
  struct Sight {  // what the reader has before them
    double position = 0, window = 0, end = 0;
    bool isAtNewest = true;
    std::vector<Row> rows;  // from the bottom
  };
  struct End {
    std::size_t size = 0;  // of the list when it was looked at last
    bool mayAsk = true;
  };

  void follow();  // after any change of the list, its frame or its position
  void focus();
  void ask(End& end, double distance, const Callback<void()>& load);
  Sight look() const;
  double positionFor(const Sight& now) const;  // at which the reader finds their place again

  const ObjectRef _frame = ObjectRef::slot();
  Sight _seen;
  End _next, _previous;
  bool _hasStarted = false;
};

}  // namespace scroller
