#include "engine/painting/Painter.h"

#include <cmath>

#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Object.h"
#include "engine/input/Editing.h"
#include "engine/input/Input.h"
#include "engine/layout/Layouter.h"
#include "engine/painting/ObjectMarks.h"
#include "engine/painting/Raster.h"
#include "engine/painting/ScenePictures.h"
#include "engine/painting/WorldPicture.h"
#include "engine/scene/Scene.h"
#include "engine/text/TextEngine.h"

namespace engine {

struct Painter::State {
  explicit State(Engine& owner)
      : engine(owner),
        originals(owner, workers),
        pictures(originals, workers),
        scenes(workers),
        world(workers),
        glyphs([&owner](int font) { return owner.text().fontFile(font); }) {
    const auto follow = [this](Signal<>& changed) {
      connections.push_back(changed.connect([this] { isDirty = true; }));
    };
    Screen& shownOn = engine.host().screen;
    follow(shownOn.viewport.changed);
    follow(shownOn.inset.changed);
    follow(shownOn.scale.changed);
    follow(shownOn.blur.changed);
    follow(engine.host().locale.current.changed);  // Han forms differ
    follow(originals.changed);
    follow(pictures.changed);
  }

  Engine& engine;
  Workers workers;
  Originals originals;
  Pictures pictures;
  ScenePictures scenes;
  WorldPicture world;
  Glyphs glyphs;
  Bitmap screen;
  Marks shown;
  std::vector<PixelRect> changes;
  bool isEnabled = true;
  bool isDirty = true;
  bool isMoving = false;  // the world, by itself
  bool showsCaret = false;
  std::vector<Connection> connections;

  // The lowest mark, and opaque. A page that covers it lets it rest. Gives what has changed in it.
  PixelRect addWorld(Marks& marks, const PixelRect& all) {
    const auto covers = [&](const Mark& mark) { return mark.isOpaque && mark.seen.contains(all); };
    const Object* const shown = engine.scene().shownWorld();
    if (!shown || std::ranges::any_of(marks.marks, covers)) return {};
    const WorldLight light = lightOf(*shown, engine.scene().lighting());
    const PixelRect changed = world.update(*shown, engine.scene().camera(), light, all.width(), all.height());
    isMoving = world.isMoving();
    isDirty = world.hasNext();
    const Shared<Picture> picture = world.picture();
    marks.marks.insert(marks.marks.begin(), {.kind = Mark::Kind::Picture,
                                             .isOpaque = true,
                                             .seen = all,
                                             .place = all,
                                             .picture = picture,
                                             .part = Rect(0, 0, picture->bitmap.width, picture->bitmap.height)});
    return changed;
  }

  void draw() {
    const bool isCaretOn = engine.input().editing().showsCaret();
    if (std::exchange(showsCaret, isCaretOn) != isCaretOn) isDirty = true;
    if (!isDirty && !isMoving) return;
    isDirty = isMoving = false;

    const Vector2 size = engine.host().screen.viewport.get() * engine.host().screen.scale.get();
    const int width = std::max(1, static_cast<int>(std::lround(size.x)));
    const int height = std::max(1, static_cast<int>(std::lround(size.y)));
    const PixelRect all{0, 0, width, height};
    bool isWhole = screen.width != width || screen.height != height;
    if (isWhole) {
      screen = Bitmap(width, height);
      changes.clear();
    }
    if (glyphs.isFull()) {
      glyphs.clear();
      isWhole = true;
    }

    Marks marks = ObjectMarks(engine, pictures, scenes, glyphs, showsCaret).collect(all);
    const PixelRect moved = addWorld(marks, all);
    std::vector<PixelRect> areas = isWhole ? std::vector{all} : damage(shown, marks);
    if (!moved.isEmpty()) add(areas, moved);
    for (const PixelRect& area : areas) {
      paint(marks, area, screen);
      add(changes, area);
    }
    shown = std::move(marks);
    pictures.endFrame();
    scenes.forgetUnused();
  }
};

Painter::Painter(Engine& engine) : _state(std::make_unique<State>(engine)) {}
Painter::~Painter() = default;

void Painter::draw() {
  if (_state->isEnabled) {
    _state->draw();
  } else {
    _state->pictures.forgetOldest();
  }
}

const Bitmap& Painter::drawn() const { return _state->screen; }

bool Painter::isDirty() const { return _state->isDirty || _state->isMoving; }

const Bitmap& Painter::screen() {
  do {
    _state->engine.layouter().update();
    _state->draw();
  } while (_state->workers.finish() || _state->isDirty);
  return _state->screen;
}

std::vector<PixelRect> Painter::takeChanges() { return std::exchange(_state->changes, {}); }

void Painter::setEnabled(bool enabled) { _state->isEnabled = enabled; }

void Painter::attributeChanged(Object& object, AttributeId id) {
  _state->isDirty = true;
  if (id == AttributeId::Image) _state->originals.imageChanged(object);
}

void Painter::invalidate() { _state->isDirty = true; }

bool Painter::isLoaded(const Object& object) const { return _state->originals.isLoaded(object); }

Originals& Painter::originals() { return _state->originals; }

}  // namespace engine
