#include "engine/scene/things/Clothes.h"

#include <algorithm>
#include <functional>
#include <map>

#include "engine/scene/things/Brush.h"
#include "engine/scene/things/Face.h"
#include "engine/scene/things/Forms.h"

namespace engine {

namespace {

constexpr double WAIST = 0.8;   // of a trunk's height, from the top
constexpr double ANKLE = 0.85;  // of a limb's

struct Rows {
  double from, to;
};
Rows rowsOf(std::string_view part) {
  if (part == "UpperTorso") return {0, WAIST};
  if (part == "LowerTorso") return {WAIST, 1};
  if (part.ends_with("UpperArm") || part.ends_with("UpperLeg")) return {0, 0.45};
  if (part.ends_with("LowerArm") || part.ends_with("LowerLeg")) return {0.45, ANKLE};
  if (part.ends_with("Hand") || part.ends_with("Foot")) return {ANKLE, 1};
  return {0, 1};
}

bool isPlain(const Cover& cover) { return cover.second == cover.color; }
Color trimOf(const Cover& cover) { return isPlain(cover) ? darker(cover.color, 0.22) : cover.second; }

// Some rows of the painting, covered as if they were part of a field of this width and height.
void band(Brush& brush, const Cover& cover, Rows rows, Vector2 field = {1, 1}) {
  cairo_save(brush.cairo);
  cairo_rectangle(brush.cairo, 0, rows.from, 1, rows.to - rows.from);
  cairo_clip(brush.cairo);
  cairo_translate(brush.cairo, 0.5 - field.x / 2, rows.from);
  cairo_scale(brush.cairo, field.x, field.y);
  brush.cover(cover);
  cairo_restore(brush.cairo);
}

void stripe(Brush& brush, Color color, double from, double to, double opacity = 1) {
  brush.color(color, opacity);
  brush.box(0, from, 1, to - from);
}

// What a shirt has on its front, beside its pattern.
struct ShirtFront {
  static constexpr double HEM = WAIST - 0.035;
  Brush& brush;
  Color color, trim;

  void collar(Color cloth) const {
    brush.color(cloth);
    brush.shape({{0.5, 0.13}, {0.36, 0}, {0.27, 0.02}, {0.38, 0.17}});
    brush.shape({{0.5, 0.13}, {0.64, 0}, {0.73, 0.02}, {0.62, 0.17}});
  }
  void buttons(double x, double from, double step) const {
    brush.color(trim);
    for (double y = from; y < HEM - 0.03; y += step) brush.circle(x, y, 0.024);
  }
  void pocket(Rect place, Color cloth) const {
    constexpr double SEAM = 0.012, FLAP = 0.03;
    brush.color(darker(cloth, 0.28));
    brush.box(place.min.x, place.min.y, place.size().x, place.size().y, 0.03);
    brush.color(lighter(cloth, 0.12));
    brush.box(place.min.x + SEAM, place.min.y + FLAP, place.size().x - 2 * SEAM, place.size().y - FLAP - SEAM, 0.025);
  }

  void withPocket() const { pocket({0.62, 0.24, 0.8, 0.39}, color); }
  void buttoned() const {
    brush.color(darker(color, 0.3), 0.6);
    brush.box(0.492, 0.1, 0.016, HEM - 0.1);
    buttons(0.54, 0.2, 0.13);
    collar(lighter(color, 0.16));
  }
  void uniform() const {
    buttoned();
    pocket({0.66, 0.26, 0.84, 0.41}, color);
    brush.color(trim);
    brush.star(0.25, 0.31, 0.075);
  }
  void zipped() const {
    brush.color(rgb(214, 219, 226));
    brush.box(0.486, 0.08, 0.028, HEM - 0.08);
    brush.color(darker(color, 0.3));
    for (double y = 0.1; y < HEM; y += 0.03) brush.box(0.486, y, 0.028, 0.008);
    brush.color(trim);
    brush.box(0.478, 0.14, 0.044, 0.08, 0.015);
    collar(trim);
  }
  void jacket() const {  // over a white shirt with a tie
    brush.color(rgb(250, 249, 245));
    brush.shape({{0.34, 0}, {0.66, 0}, {0.5, 0.46}});
    brush.color(trim);
    brush.shape({{0.47, 0.05}, {0.53, 0.05}, {0.545, 0.3}, {0.5, 0.4}, {0.455, 0.3}});
    brush.color(lighter(color, 0.14));
    brush.shape({{0.34, 0}, {0.26, 0}, {0.24, 0.2}, {0.5, 0.48}});
    brush.shape({{0.66, 0}, {0.74, 0}, {0.76, 0.2}, {0.5, 0.48}});
    buttons(0.5, 0.55, 0.1);
  }
  void braided() const {
    brush.color(trim);
    for (double y = 0.16; y < HEM - 0.06; y += 0.11) brush.box(0.22, y, 0.56, 0.035, 0.017);
    for (const double x : {0.24, 0.5, 0.76}) buttons(x, 0.178, 0.11);
  }
  void doors() const {  // of a cupboard
    for (const double x : {0.07, 0.51}) pocket({x, 0.07, x + 0.42, HEM}, color);
    brush.color(trim);
    for (const double x : {0.43, 0.57}) brush.circle(x, 0.42, 0.03);
  }
  void apron() const {
    brush.color(trim);
    for (const double x : {0.27, 0.68}) brush.box(x, 0, 0.05, 0.3);
    brush.box(0.2, 0.24, 0.6, WAIST - 0.24, 0.05);
    pocket({0.34, 0.48, 0.66, 0.68}, trim);
  }
};

struct Detail {
  void (ShirtFront::*draw)() const = nullptr;
  bool hasNeck = true;  // else a collar of its own
};

// Of "long+zip": a shirt's sleeves ("long", "short", "none"), or a body's build ("slim", "broad", "round", "tapered").
std::string_view cutOf(const Thing& thing) { return std::string_view(thing.shape).substr(0, thing.shape.find('+')); }
Detail detailOf(const Thing& shirt) {
  static const std::map<std::string_view, Detail> ALL = {
      {"pocket", {&ShirtFront::withPocket}},      {"buttons", {&ShirtFront::buttoned, false}},
      {"uniform", {&ShirtFront::uniform, false}}, {"zip", {&ShirtFront::zipped, false}},
      {"lapels", {&ShirtFront::jacket, false}},   {"braid", {&ShirtFront::braided}},
      {"apron", {&ShirtFront::apron, false}},     {"doors", {&ShirtFront::doors}}};
  const auto found = ALL.find(std::string_view(shirt.shape).substr(shirt.shape.rfind('+') + 1));
  return found == ALL.end() ? Detail() : found->second;
}

void drawDetail(Brush& brush, const Thing& thing) {
  if (const auto draw = detailOf(thing).draw) (ShirtFront{brush, thing.cover.color, trimOf(thing.cover)}.*draw)();
}

void drawShirt(Brush& brush, const Thing& shirt, bool isFront) {
  const Cover& cover = shirt.cover;
  band(brush, cover, {0, WAIST}, {1, WAIST});
  const Color trim = trimOf(cover);
  stripe(brush, trim, WAIST - 0.035, WAIST);
  if (!isFront) return;
  drawDetail(brush, shirt);
  if (!detailOf(shirt).hasNeck) return;
  const Vector2 neck = cutOf(shirt) == "none" ? Vector2{0.24, 0.17} : Vector2{0.18, 0.085};
  brush.color(trim);
  brush.oval(0.5, 0, neck.x + 0.025, neck.y + 0.025);
  cairo_save(brush.cairo);
  cairo_set_operator(brush.cairo, CAIRO_OPERATOR_CLEAR);
  brush.oval(0.5, 0, neck.x, neck.y);
  cairo_restore(brush.cairo);
}

// Where one block stands beside another, it is a little darker.
void shade(Brush& brush) {
  const drawing::Pattern pattern(cairo_pattern_create_linear(0, 0, 1, 0));
  constexpr double SOFT = 0.09;
  for (const auto& [at, opacity] : {std::pair(0.0, 0.24), {SOFT, 0.0}, {1 - SOFT, 0.0}, {1.0, 0.24}})
    cairo_pattern_add_color_stop_rgba(pattern.get(), at, 0.05, 0.03, 0.1, opacity);
  cairo_set_source(brush.cairo, pattern.get());
  brush.all();
}

// The painting's left half is the front, the right one goes round the rest.
void drawSides(Brush& brush, const std::function<void(bool isFront)>& draw) {
  for (const bool isFront : {true, false}) {
    cairo_save(brush.cairo);
    cairo_translate(brush.cairo, isFront ? 0 : 0.5, 0);
    cairo_scale(brush.cairo, 0.5, 1);
    cairo_rectangle(brush.cairo, 0, 0, 1, 1);
    cairo_clip(brush.cairo);
    draw(isFront);
    cairo_restore(brush.cairo);
  }
}

Thing teeUnder(const Thing& print) { return {"", "", "short", {print.cover.color, print.cover.color}}; }

void drawTrunk(Brush& brush, const Things& worn, bool isFront) {
  const Thing* const body = wornAs(worn, "Torso");
  const Thing* const shirt = wornAs(worn, "Shirt");
  const Thing* const print = wornAs(worn, "TShirt");
  const Thing* const pants = wornAs(worn, "Pants");
  if (body) band(brush, body->cover, {0, 1});
  if (body && isFront) drawDetail(brush, *body);
  if (shirt) drawShirt(brush, *shirt, isFront);
  if (print && !shirt) drawShirt(brush, teeUnder(*print), isFront);
  if (print && isFront) {
    brush.color(print->cover.color);
    if (shirt) brush.box(0.2, 0.17, 0.6, 0.52, 0.06);
    brush.color(print->cover.second);
    brush.sticker(print->shape, {0.5, 0.43}, 0.5);
  }
  if (!pants) return;
  band(brush, pants->cover, {WAIST, 1}, {1, 0.8});
  stripe(brush, darker(pants->cover.color, 0.45), WAIST, WAIST + 0.075);
  if (!isFront) return;
  brush.color(rgb(227, 193, 90));
  brush.box(0.44, WAIST, 0.12, 0.075, 0.012);
  brush.color(darker(pants->cover.color, 0.45));
  brush.box(0.47, WAIST + 0.02, 0.06, 0.035);
}

void drawArm(Brush& brush, const Thing* body, const Thing* shirt, const Thing* print) {
  if (body) band(brush, body->cover, {0, 1}, {2, 1});
  const Thing tee = print ? teeUnder(*print) : Thing();
  if (!shirt && print) shirt = &tee;
  const std::string_view sleeves = shirt ? cutOf(*shirt) : "none";
  const double sleeve = sleeves == "none" ? 0 : sleeves == "short" ? 0.4 : 0.83;
  if (sleeve == 0) return;
  band(brush, shirt->cover, {0, sleeve}, {2, 1});
  stripe(brush, trimOf(shirt->cover), sleeve - 0.045, sleeve);
}

void drawLeg(Brush& brush, const Thing* body, const Thing* pants) {
  if (body) band(brush, body->cover, {0, 1}, {2, 1});
  const bool isOverLeggings = pants && hasLeggings(*pants);
  if (pants && (pants->shape != "skirt" || isOverLeggings)) {
    const double length = pants->shape == "short" ? 0.42 : ANKLE;
    const Color color = pants->cover.color;
    if (isOverLeggings) {
      stripe(brush, pants->cover.second, 0, length);
    } else {
      band(brush, pants->cover, {0, length}, {2, 1});
      brush.color(darker(color, 0.35), 0.3);
      brush.box(0.485, 0, 0.03, length);  // a crease
      stripe(brush, isPlain(pants->cover) ? darker(color, 0.3) : pants->cover.second, length - 0.04, length);
    }
  }
  const Color shoe = body ? darker(body->cover.second, 0.35) : rgb(58, 63, 75);
  stripe(brush, shoe, ANKLE, 0.96);
  stripe(brush, rgb(242, 242, 238), 0.95, 1);
}

Color browsOf(const Things& worn) {
  const Thing* const hair = wornAs(worn, "HairAccessory");
  return hair ? darker(hair->cover.color, 0.25) : rgb(84, 62, 52);
}

void drawFace(Brush& brush, const Things& worn, double size) {
  Face face{.brows = browsOf(worn)};
  if (const Thing* const thing = wornAs(worn, "Face")) face.shape = thing->shape, face.cover = thing->cover;
  cairo_save(brush.cairo);
  cairo_translate(brush.cairo, 0.5, 0.52);
  cairo_scale(brush.cairo, size, size);
  face.draw(brush);
  cairo_restore(brush.cairo);
}

std::string idOf(const Things& worn, std::string_view property) {
  const Thing* const thing = wornAs(worn, property);
  return thing ? "/" + thing->id : "/";
}

Shared<Painting> paintingOf(std::string name, std::function<void(Brush&)> draw, int pixels = 256) {
  const auto paint = [draw = std::move(draw)](cairo_t* cairo) {
    Brush brush{cairo};
    draw(brush);
  };
  return share(Painting(paint, pixels, std::move(name)));
}

SolidLook lookOfHead(const Things& worn) {
  const Thing* const head = wornAs(worn, "Head");
  const std::string key = "face" + idOf(worn, "Head") + idOf(worn, "Face") + idOf(worn, "HairAccessory");
  const std::string_view form = head ? std::string_view(head->shape) : "box";
  const double size = form == "cone" || form == "wedge" ? 0.72 : form == "box" ? 1 : 0.88;
  if (!head) {
    const auto painting = paintingOf(
        key, [=](Brush& brush) { drawFace(brush, worn, size); }, 512);
    return {.painting = painting, .roundness = 0.28, .isFrontOnly = true};
  }
  const auto painting = paintingOf(
      key,
      [=, cover = head->cover](Brush& brush) {
        drawSides(brush, [&](bool isFront) {
          brush.cover(cover);
          if (isFront) drawFace(brush, worn, size);
        });
      },
      1024);
  return {.painting = painting, .shape = headOf(form), .roundness = 0.16, .hasOwnFront = true};
}

std::string textOf(Color color) {
  std::string text;
  for (const double channel : {color.r, color.g, color.b}) text += std::to_string(int(channel * 255 + 0.5)) + ",";
  return text;
}

}  // namespace

const Thing* wornAs(const Things& worn, std::string_view property) {
  const auto found = worn.find(property);
  return found == worn.end() || found->second.empty() ? nullptr : found->second.front().get();
}

bool hasLeggings(const Thing& pants) {
  return pants.kind == "Pants" && pants.shape == "skirt" && pants.cover.pattern == "halves";
}

SolidLook lookOfCover(const Cover& cover) {
  if (cover.second == cover.color) return {};
  const std::string name = cover.pattern + " " + textOf(cover.color) + textOf(cover.second);
  return {.painting = paintingOf(
              name, [cover](Brush& brush) { brush.cover(cover); }, 128)};
}

std::string_view bodyPartOf(std::string_view solid) {
  if (solid == "Head") return "Head";
  if (solid.ends_with("Torso")) return "Torso";
  const bool isArm = solid.ends_with("Arm") || solid.ends_with("Hand");
  if (solid.starts_with("Left")) return isArm ? "LeftArm" : "LeftLeg";
  return isArm ? "RightArm" : "RightLeg";
}

double girthOf(std::string_view part, const Things& worn) {
  const Thing* const body = wornAs(worn, bodyPartOf(part));
  if (!body || part == "Head") return 1;
  const std::string_view build = cutOf(*body);
  return build == "slim" ? 0.8 : build == "broad" ? 1.16 : build == "round" ? 1.08 : 1;
}

SolidLook lookOfPart(std::string_view part, const Things& worn) {
  if (part == "Head") return lookOfHead(worn);
  const std::string_view bodyPart = bodyPartOf(part);
  const Rows rows = rowsOf(part);
  const Thing* const body = wornAs(worn, bodyPart);
  SolidLook look{.roundness = rows.to - rows.from < 0.3 ? 0.24 : 0.11, .from = rows.from, .to = rows.to};
  if (bodyPart == "Torso") {
    const std::string key =
        "trunk" + idOf(worn, "Torso") + idOf(worn, "Shirt") + idOf(worn, "TShirt") + idOf(worn, "Pants");
    look.hasOwnFront = true;
    look.painting = paintingOf(
        key,
        [worn](Brush& brush) {
          drawSides(brush, [&](bool isFront) {
            drawTrunk(brush, worn, isFront);
            shade(brush);
          });
        },
        512);
  } else if (bodyPart.ends_with("Arm")) {
    const std::string key = "arm" + idOf(worn, bodyPart) + idOf(worn, "Shirt") + idOf(worn, "TShirt");
    look.painting = paintingOf(key, [worn, bodyPart](Brush& brush) {
      drawArm(brush, wornAs(worn, bodyPart), wornAs(worn, "Shirt"), wornAs(worn, "TShirt"));
      shade(brush);
    });
  } else {
    const std::string key = "leg" + idOf(worn, bodyPart) + idOf(worn, "Pants");
    look.painting = paintingOf(key, [worn, bodyPart](Brush& brush) {
      drawLeg(brush, wornAs(worn, bodyPart), wornAs(worn, "Pants"));
      shade(brush);
    });
  }
  if (body && cutOf(*body) == "round") look.roundness = 0.34;
  if (body && cutOf(*body) == "tapered" && !look.hasOwnFront)
    look.shape = taperedBox(part.ends_with("Foot") || part.ends_with("Hand") ? 1.1 : 0.78, rows.from, rows.to);
  return look;
}

}  // namespace engine
