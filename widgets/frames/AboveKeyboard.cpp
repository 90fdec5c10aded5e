#include "widgets/frames/AboveKeyboard.h"

#include <algorithm>

#include "common/screen/slices.h"
#include "engine/Engine.h"
#include "engine/Host.h"

namespace widgets {

using namespace vuxel;

namespace {

engine::Keyboard& keyboard() { return engine::current().host().keyboard; }

double coveredWhenRaised(double bottomInset) { return std::max(keyboard().height.get() - bottomInset, 0.0); }

}  // namespace

double coveredByKeyboard(double bottomInset) { return keyboard().visible.get() ? coveredWhenRaised(bottomInset) : 0; }

vello::Spring keyboardSpring() { return {.frequency = 1 / std::max(keyboard().duration.get(), 0.1)}; }

void followKeyboard(ComponentBase& component) {
  const auto follow = [&component] { component.renderAgain(); };
  component.listen(keyboard().visible.changed, follow);
  component.listen(keyboard().height.changed, follow);
}

void AboveKeyboard::mapState(const kelta::State& store, Props& props) {
  props.bottomInset = store[props.isOverlay ? slices::GlobalContextMenuInset : slices::GlobalGuiInset].bottom;
}

Element AboveKeyboard::render() {
  _isRaised = keyboard().visible.get() || (_isRaised && props.staysRaised);
  const double hidden = _isRaised ? coveredWhenRaised(props.bottomInset) : 0;
  const auto room =
      _covered.to(hidden, keyboardSpring()).map([](double covered) { return Length2(WHOLE, WHOLE - covered); });
  return Frame({Size = room, ClipsDescendants = _isRaised || !props.isOverlay}, props.children);
}

}  // namespace widgets
