#pragma once

#include "engine/painting/Glyphs.h"
#include "engine/painting/Marks.h"
#include "engine/painting/Pictures.h"
#include "engine/painting/ScenePictures.h"

class Engine;
class Object;

namespace engine {

double opacityOf(const Color& color, double transparency);  // of both, 0 to 1

// What the screen shows now: the shown objects' boxes, pictures and texts.
class ObjectMarks {
 public:
  ObjectMarks(Engine& engine, Pictures& pictures, ScenePictures& scenes, Glyphs& glyphs, bool showsCaret)
      : _engine(engine), _pictures(pictures), _scenes(scenes), _glyphs(glyphs), _showsCaret(showsCaret) {}

  Marks collect(const PixelRect& screen);

 private:
  struct View {
    Matrix matrix;
    PixelRect clip;
    std::shared_ptr<const TurnedClip> turnedClip;
    Vector2 origin;      // from which the children's offsets count
    double opacity = 1;  // of all that is drawn here
  };

  void addChildren(const Object& parent, const View& view);
  void add(const Object& box, View view);
  void addMark(const View& view, Mark mark);
  void addBackground(const Object& box, const View& view, double shade);
  void addPicture(const Object& box, const View& view, double shade);
  void addSlices(const View& view, Vector2 size, PictureUse use, Mark mark);
  void addScene(const Object& box, const View& view);
  void addText(const Object& box, View view);
  void addCaret(const Object& box, const View& view);
  void addScrollBars(const Object& box, const View& view);
  void addHighlight(const Object& box, const View& view);
  void addBox(const View& view, const Rect& box, Pixel color, Pixel bottomColor, double radius = 0);
  void addBox(const View& view, const Rect& box, Pixel color) { addBox(view, box, color, color); }

  Engine& _engine;
  Pictures& _pictures;
  ScenePictures& _scenes;
  Glyphs& _glyphs;
  bool _showsCaret;
  const Object* _focused = nullptr;
  const Object* _selected = nullptr;
  Marks _marks;
};

}  // namespace engine
