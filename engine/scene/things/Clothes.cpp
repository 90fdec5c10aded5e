#include "engine/scene/things/Clothes.h"

#include <algorithm>
#include <map>

#include "engine/Local.h"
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

// The property of the body part that it belongs to.
std::string_view bodyOf(std::string_view part) {
  if (part.ends_with("Torso")) return "Torso";
  const bool isArm = part.ends_with("Arm") || part.ends_with("Hand");
  if (part.starts_with("Left")) return isArm ? "LeftArm" : "LeftLeg";
  return isArm ? "RightArm" : "RightLeg";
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

void drawPrint(Brush& brush, const Thing& print, Rect place) {
  const Color color = print.cover.second;
  const std::string_view form = print.shape;
  cairo_save(brush.cairo);
  cairo_translate(brush.cairo, place.min.x, place.min.y);
  cairo_scale(brush.cairo, place.size().x, place.size().y);
  brush.form(form);
  brush.color(color);
  cairo_fill_preserve(brush.cairo);
  cairo_restore(brush.cairo);
  brush.color(darker(color, 0.4));
  cairo_set_line_width(brush.cairo, 0.012);
  cairo_set_line_join(brush.cairo, CAIRO_LINE_JOIN_ROUND);
  cairo_stroke(brush.cairo);
}

void drawShirt(Brush& brush, const Thing& shirt, bool isFront) {
  const Cover& cover = shirt.cover;
  band(brush, cover, {0, WAIST}, {1, WAIST});
  const Color trim = trimOf(cover);
  stripe(brush, trim, WAIST - 0.035, WAIST);
  if (!isFront) return;
  const bool isWide = shirt.shape == "none";
  const Vector2 neck = isWide ? Vector2{0.24, 0.17} : Vector2{0.18, 0.085};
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

void drawTrunk(Brush& brush, const Things& worn, bool isFront) {
  const Thing* const body = wornAs(worn, "Torso");
  const Thing* const shirt = wornAs(worn, "Shirt");
  const Thing* const print = wornAs(worn, "TShirt");
  const Thing* const pants = wornAs(worn, "Pants");
  if (body) band(brush, body->cover, {0, 1});
  if (shirt) drawShirt(brush, *shirt, isFront);
  if (print && !shirt) drawShirt(brush, {"", "", "short", {print->cover.color, print->cover.color}}, isFront);
  if (print && isFront) {
    brush.color(print->cover.color);
    if (shirt) brush.box(0.2, 0.17, 0.6, 0.52, 0.06);
    drawPrint(brush, *print, {0.31, 0.22, 0.69, 0.64});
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
  const Thing tee{"", "", "short", print ? Cover{print->cover.color, print->cover.color} : Cover()};
  if (!shirt && print) shirt = &tee;
  const double sleeve = !shirt || shirt->shape == "none" ? 0 : shirt->shape == "short" ? 0.4 : 0.83;
  if (sleeve == 0) return;
  band(brush, shirt->cover, {0, sleeve}, {2, 1});
  stripe(brush, trimOf(shirt->cover), sleeve - 0.045, sleeve);
}

void drawLeg(Brush& brush, const Thing* body, const Thing* pants) {
  if (body) band(brush, body->cover, {0, 1}, {2, 1});
  const bool isSkirt = pants && pants->shape == "skirt";
  const bool hasLeggings = isSkirt && pants->cover.pattern == "halves";
  if (pants && (!isSkirt || hasLeggings)) {
    const double length = pants->shape == "short" ? 0.42 : ANKLE;
    const Color color = pants->cover.color;
    if (hasLeggings) {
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

Shared<SolidLook> lookOfHead(const Things& worn) {
  const Thing* const head = wornAs(worn, "Head");
  const std::string key = "face" + idOf(worn, "Head") + idOf(worn, "Face") + idOf(worn, "HairAccessory");
  const std::string_view form = head ? std::string_view(head->shape) : "box";
  const double size = form == "cone" || form == "wedge" ? 0.72 : form == "box" ? 1 : 0.88;
  if (!head) {
    const auto painting = paintingOf(
        key, [=](Brush& brush) { drawFace(brush, worn, size); }, 512);
    return keptLook({.painting = painting, .roundness = 0.28, .isFrontOnly = true});
  }
  const auto painting = paintingOf(
      key,
      [=, cover = head->cover](Brush& brush) {
        for (const bool isFront : {true, false}) {
          cairo_save(brush.cairo);
          cairo_translate(brush.cairo, isFront ? 0 : 0.5, 0);
          cairo_scale(brush.cairo, 0.5, 1);
          cairo_rectangle(brush.cairo, 0, 0, 1, 1);
          cairo_clip(brush.cairo);
          brush.cover(cover);
          if (isFront) drawFace(brush, worn, size);
          cairo_restore(brush.cairo);
        }
      },
      1024);
  return keptLook({.painting = painting, .shape = headOf(form), .roundness = 0.16, .hasOwnFront = true});
}

// What has been drawn and shaped, for as long as something wears it, and some time longer.
struct Kept {
  std::map<std::string, Shared<Painting>> paintings;
  std::vector<Shared<SolidLook>> looks;
};

template <class List, class Look>
void forgetUnused(List& list, const Look& look) {
  constexpr std::size_t MANY = 300;
  if (list.size() > MANY) std::erase_if(list, [&](const auto& kept) { return look(kept).use_count() == 1; });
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

Shared<Painting> paintingOf(const std::string& key, const std::function<void(Brush&)>& draw, int pixels) {
  auto& paintings = local<Kept>().paintings;
  const auto found = paintings.find(key);
  if (found != paintings.end()) return found->second;
  forgetUnused(paintings, [](const auto& entry) -> const Shared<Painting>& { return entry.second; });
  const auto painting = share(Painting(
      [draw](cairo_t* cairo) {
        Brush brush{cairo};
        draw(brush);
      },
      pixels));
  paintings[key] = painting;
  return painting;
}

Shared<Painting> paintingOf(const Cover& cover) {
  const std::string key = cover.pattern + " " + textOf(cover.color) + textOf(cover.second);
  return paintingOf(
      key, [cover](Brush& brush) { brush.cover(cover); }, 128);
}

Shared<SolidLook> keptLook(const SolidLook& look) {
  auto& looks = local<Kept>().looks;
  const auto found = std::ranges::find_if(looks, [&](const Shared<SolidLook>& kept) { return *kept == look; });
  if (found != looks.end()) return *found;
  forgetUnused(looks, [](const auto& kept) -> const Shared<SolidLook>& { return kept; });
  looks.push_back(share(look));
  return looks.back();
}

double girthOf(std::string_view part, const Things& worn) {
  const Thing* const body = wornAs(worn, bodyOf(part));
  if (!body || part == "Head") return 1;
  return body->shape == "slim" ? 0.8 : body->shape == "broad" ? 1.16 : body->shape == "round" ? 1.08 : 1;
}

Shared<SolidLook> lookOfPart(std::string_view part, const Things& worn) {
  if (part == "Head") return lookOfHead(worn);
  const std::string_view bodyPart = bodyOf(part);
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
          for (const bool isFront : {true, false}) {
            cairo_save(brush.cairo);
            cairo_translate(brush.cairo, isFront ? 0 : 0.5, 0);
            cairo_scale(brush.cairo, 0.5, 1);
            cairo_rectangle(brush.cairo, 0, 0, 1, 1);
            cairo_clip(brush.cairo);
            drawTrunk(brush, worn, isFront);
            shade(brush);
            cairo_restore(brush.cairo);
          }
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
  if (body && body->shape == "round") look.roundness = 0.34;
  if (body && body->shape == "tapered" && !look.hasOwnFront)
    look.shape = taperedBox(part.ends_with("Foot") || part.ends_with("Hand") ? 1.1 : 0.78, rows.from, rows.to);
  return keptLook(look);
}

}  // namespace engine
