#pragma once

#include <optional>

#include "base/Callback.h"
#include "packages/vello/Motor.h"
#include "packages/vuxel/Binding.h"
#include "packages/vuxel/Component.h"

namespace gamepad {

// Where a list comes to rest when another of its cells is selected.
enum class Follow : std::uint8_t {
  Margins,  // just so far that the selected line is seen, and `margins` around it
  Ahead,    // and half of the next line
  Middle,   // it stays near the middle
  First,    // it comes first, as far as the list goes on behind it
  Lead,     // it comes first, the last one too
};

struct SelectionListProps {
  int count = 0;
  Callback<vuxel::Child(int index)> item = {};  // from 0. It draws: make it in `render`
  Vector2 cell{100, 100};                       // the size of each
  Vector2 gap = {}, padding = {};               // between them, around all
  Axis direction = Axis::Y;                     // in which the list goes on
  int across = 0;                               // how many stand side by side; 0: as many as there is room for
  Follow follow = Follow::Margins;
  Vector2 margins = {};       // before and behind, for `Follow::Margins`
  Vector2 selectedCell = {};  // the selected one's size, for which the others make room; none: like all
  bool isGrown = true;        // it has that size now; else nobody is there, and what comes first stays first
  bool remembers = false;     // whoever comes back from elsewhere finds the cell that they left, not the nearest
  int start = 0;              // selected at first. Another one takes the selection along, if it is in the list
  ObjectRef selected = {};    // a slot for the selected cell: where a section can start
  Callback<void(int index)> onSelect = {};
  Callback<void()> loadNext = {};  // `ahead` cells or fewer are left behind those in sight; asked again at each move
  int ahead = 10;
  Attributes attributes = {};
  bool operator==(const SelectionListProps&) const = default;
};

struct SelectionListState {
  Vector2 window;  // its size
  int selected = 0;
  int first = 0, end = 0;  // the cells that exist
  bool operator==(const SelectionListState&) const = default;
};

// A list or grid that the gamepad goes through: it scrolls by itself with the selection, and of its cells only those in
// sight and the next ones exist, however long it is. The selection belongs to an item, by its key: it goes along when
// that has another place.
class SelectionList : public vuxel::Component<SelectionListProps, SelectionListState> {
  void init() override;
  vuxel::Element render() override;
  void didMount() override { measure(); }
  void willUpdate(const Props&) override { _wasEntered = _entered >= 0; }
  void didUpdate(const Props& previous, const SelectionListState& before) override;

  double along(Vector2 size) const { return props.direction == Axis::X ? size.x : size.y; }
  Vector2 turned(double along, double across) const;
  int across() const;  // cells in a line
  int lineOf(int index) const { return index / across(); }
  double step() const { return along(props.cell) + along(props.gap); }
  double growth() const;            // of the selected line
  double placeOf(int line) const;   // on the canvas
  double length() const;            // of the canvas
  double restFor(int index) const;  // the canvas position at which this one is selected
  vuxel::Element cellOf(int index, const vuxel::Element& item) const;

  void measure();
  void selectionChanged();
  void select(int index);
  void takeSelection();
  void holdAtEnds() const;
  std::string keyOf(int index) const;
  void followItem();
  void scrollTo(double place, bool isAtOnce);
  void makeCells();
  void askForMore();

  const ObjectRef _frame = ObjectRef::slot();
  vuxel::Binding<Vector2> _position{Vector2()};
  vello::Motor _motor{0, [this](double at) { _position.set(turned(at, 0)); }, [this] { makeCells(); }};
  double _goal = 0;              // where the canvas is heading
  int _entered = -1;             // the cell that the selection is in
  bool _wasEntered = false;      // before an update: its cell may have gone with that
  std::string _item;             // the selected one's key
  bool _takesSelection = false;  // once the selected cell exists
};

}  // namespace gamepad
