#include "host/text_input/KeyboardPanel.h"

#include "base/Text.h"
#include "engine/Host.h"
#include "engine/layout/Layouter.h"
#include "engine/motion/Tween.h"
#include "host/text_input/editing.h"

namespace host {

using namespace vuxel;

namespace {

constexpr double SLIDE_TIME = 0.25;
constexpr double MARGIN = 4;  // above and below the keys

engine::Host& device() { return engine::current().host(); }

}  // namespace

void KeyboardPanel::init() {
  engine::Screen& screen = device().screen;
  for (Signal<>* const changed : {&screen.viewport.changed, &screen.safeZone.changed, &screen.inset.changed})
    listen(*changed, [this] {
      measure();
      renderAgain();
    });
  listen(editing().moved, [this] { later([this] { follow(); }); });
  measure();
  device().keyboard.duration.set(SLIDE_TIME);
}

void KeyboardPanel::measure() {
  const engine::Screen& screen = device().screen;
  const double height = screen.viewport.get().y;
  const double row = std::clamp(height * 0.07, 36.0, 54.0);
  const double taken = ScreenKeyboard::ROWS * row + 2 * MARGIN + screen.safeZone.get().bottom;
  setState(&KeyboardPanelState::height, taken);
  device().keyboard.height.set(taken);
  device().keyboard.top.set(height - taken - screen.inset.get().top);
}

void KeyboardPanel::follow() {
  const ObjectRef box = engine::current().input().focusedBox();
  if (box) {
    const std::string theme = lowered(device().native.theme.get());
    const bool isDark = theme.empty() || theme == "dark";
    setState(&KeyboardPanelState::keyboard,
             ScreenKeyboardProps{box, box->get(TextInputType), box->get(ReturnKeyType), isDark});
  }
  if (device().keyboard.visible.get() == static_cast<bool>(box)) return;
  if (box) _panel->set(Visible = true);
  tween(_panel, {AnchorPoint = {0, box ? 1.0 : 0.0}}, SLIDE_TIME, Easing::OutQuad,
        {.done = [panel = _panel, isLeaving = !box](bool isThere) {
          if (isThere && isLeaving) panel->set(Visible = false);
        }});
  device().keyboard.visible.set(static_cast<bool>(box));
}

Element KeyboardPanel::render() {
  const engine::Insets inset = device().screen.inset.get();
  return Frame({Ref = _panel, Position = {-inset.left, WHOLE + inset.bottom}, AnchorPoint = {0, 0}, Visible = false,
                Size = {WHOLE + (inset.left + inset.right), state.height}, Active = true,
                BackgroundColor = state.keyboard.isDark ? rgb(32, 34, 37) : rgb(214, 217, 222),
                Padding = {2, MARGIN, 2, MARGIN + device().screen.safeZone.get().bottom}},
               {{"Keys", make<ScreenKeyboard>(state.keyboard)}});
}

}  // namespace host
