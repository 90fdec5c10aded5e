#include "shell/game_detail/SectionStrip.h"

#include "common/localization/LocalizationProvider.h"
#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/input/Selection.h"

namespace shell {

using namespace vuxel;

namespace {

constexpr double VIEW = 1720;

}  // namespace

void SectionStrip::init() {
  listen(engine::current().selection().changed, [this] { follow(); });
}

void SectionStrip::follow() const {
  const ObjectRef selected = engine::current().selection().get();
  for (const auto& [key, place] : _places) {
    if (selected && place.frame && selected->isInside(*place.frame)) props.onFar(place.end > VIEW);
  }
}

Element SectionStrip::render() {
  constexpr double TOP = 202, HEIGHT = 700, MARGIN = 8, TITLE = 44, BESIDE = TITLE_SAFE.min.x + BEYOND.x;
  Children shown;
  double end = 0;
  for (const StripSection& section : props.sections) {
    const double start = end + section.before;
    end = start + section.width;
    Place& place = _places[section.key];
    place.end = end;
    const Element title = section.title
                              ? TextLabel({fittingLook(type::DESCRIPTION, colors::TEXT), Text = text(section.title),
                                           TextXAlignment = Align::Start, Size = {WHOLE, 36}})
                              : nothing;
    const Element content =
        Frame({Position = {0, TITLE}, Size = {WHOLE, WHOLE - TITLE}}, {{"Inside", section.content}});
    shown.push_back({section.key, Frame({Position = {BESIDE + MARGIN + start, MARGIN}, Size = {section.width, 622},
                                         Ref = place.frame},
                                        {{"Title", title}, {"Content", content}})});
  }
  return ScrollingFrame({Position = {-BESIDE, TOP}, Size = {WHOLE + 2 * BESIDE, HEIGHT}, ScrollAxis = Axis::X,
                         ScrollingEnabled = false, ScrollBarThickness = 0, CanvasSize = {2 * VIEW + 2 * BESIDE, HEIGHT},
                         CanvasPosition = _far.to(props.isFar ? 1 : 0).map([](double way) {
                           return Vector2{way * VIEW, 0};
                         })},
                        std::move(shown));
}

}  // namespace shell
