#include "engine/painting/ThingPicture.h"
#include "site/Pictures.h"
#include "site/pictures/Figure.h"

namespace site {

namespace {

const std::map<std::string_view, Pose> POSES = {{"IdleAnim", {0.3, 0.3, 0.05, 0.05}},
                                                {"WalkAnim", {0.5, -0.2, 0.35, -0.2}},
                                                {"RunAnim", {1.2, 0.9, 0.8, 0.6, 0.2}},
                                                {"JumpAnim", {2.4, 2.4, 0.6, 0.6}},
                                                {"FallAnim", {2.8, 2.8, 0.2, 0.5, -0.3}},
                                                {"ClimbAnim", {2.9, 1.9, 0.1, 0.8}},
                                                {"SwimAnim", {2.9, 0.3, 0.2, 0.2, 1.2}},
                                                {"stroll", {0.5, -0.2, 0.3, -0.2}},
                                                {"drift", {0.9, 0.9, 0.15, 0.15, 0.15}},
                                                {"march", {1.5, 0.1, 0.9, 0}},
                                                {"hop", {2.2, 2.2, 0.35, 0.35}},
                                                {"wave", {0.12, 2.6}},
                                                {"bow", {0.3, 0.3, 0, 0, 0.7}},
                                                {"clap", {-0.9, -0.9}},
                                                {"nod", {0.1, 0.1, 0, 0, 0.12}},
                                                {"sit", {0.4, 0.4, 1.3, 1.3}},
                                                {"glide", {1.57, 1.57, 0.1, 0.1, 0.4}},
                                                {"run", {1.1, 0.8, 0.7, 0.5, 0.2}},
                                                {"carry", {2.9, 2.9}},
                                                {"juggle", {1.9, 1.4}},
                                                {"shake", {0.9, 0.3, 0.2, 0}},
                                                {"sneeze", {0.2, 2.3, 0, 0, 0.5}},
                                                {"curtsy", {0.9, 0.9, 0.5, 0.1, 0.1}},
                                                {"conduct", {1.2, 2.3}},
                                                {"wobble", {0.8, 1.2, 0.2, 0.1, -0.25}},
                                                {"wiggle", {1.4, -0.4, 0.1, 0.3, 0.15}},
                                                {"give", {0.1, 1.5}},
                                                {"bounce", {2.4, 2.4, 0.6, 0.6}}};

const Pose* poseOf(const Item& item) {
  const auto pose = POSES.find(item.type.ends_with("Anim") ? item.type : item.shape);
  return pose == POSES.end() ? nullptr : &pose->second;
}

Cover coverOf(const Item& item) { return {colorOf(item.color), colorOf(item.color2), item.pattern}; }

constexpr Color CLAY = rgb(206, 212, 220);  // of whoever only shows the thing

// An arm, a leg or a trunk by itself.
void limb(Brush& brush, const Item& item) {
  const bool isTorso = item.type == "Torso";
  const double width = (isTorso                      ? 0.5
                        : item.type.ends_with("Arm") ? 0.2
                                                     : 0.26) *
                       (item.shape == "slim"    ? 0.75
                        : item.shape == "broad" ? 1.25
                                                : 1);
  const std::string_view form = item.shape == "round" ? "tube" : item.shape == "tapered" ? "cloth" : "box";
  const double turn = isTorso ? 0 : item.type.starts_with("Left") ? 0.3 : -0.3;
  cairo_translate(brush.cairo, 0.5, 0.5);
  cairo_rotate(brush.cairo, turn);
  block(brush, form, Rect(-width / 2, -0.32, width / 2, 0.32), coverOf(item));
}

void wear(Figure& figure, const Item& item) {
  const Cover cover = coverOf(item);
  if (item.type == "Hair") figure.hair = item.shape, figure.hairCover = cover;
  if (item.type == "Hat") figure.hat = item.shape, figure.hatCover = cover;
  if (item.type == "Face") figure.face = {item.shape, cover};
  if (item.type == "Shirt") figure.sleeves = item.shape, figure.shirt = cover;
  if (item.type == "Pants") figure.legs = item.shape, figure.pants = cover;
  if (item.type == "Torso") figure.build = item.shape, figure.shirt = cover, figure.pants = cover;
}

}  // namespace

std::string itemPicture(const Item& item, Size size) {
  if (item.type != "Hair" && item.type != "Pants") {  // those are shown on somebody
    const drawing::Bitmap worn =
        engine::pictureOf({item.id, item.type, item.shape, coverOf(item)}, size.width, size.height);
    if (!worn.pixels.empty()) return encodePng(worn);
  }
  return paint(size, item.id, [&](Brush& brush) {
    cairo_translate(brush.cairo, (brush.width - 1) / 2, 0);
    const std::string& type = item.type;
    const Cover cover = coverOf(item);
    const Cover clay = {CLAY, CLAY};
    Figure figure{.skin = CLAY, .shirt = clay, .pants = clay, .sleeves = "none", .legs = "none"};
    wear(figure, item);
    if (const Pose* const pose = poseOf(item)) {
      figure = {.skin = lighter(cover.color, 0.5), .shirt = cover, .pants = {cover.second, cover.second}};
      figure.draw(brush, {0.5, 0.62}, 0.82, *pose);
    } else if (type == "Hair") {
      figure.draw(brush, {0.5, 1.36}, 1.75);
    } else if (type == "Face") {
      figure.draw(brush, {0.5, 1.52}, 2.2);
    } else if (type == "Shirt" || type == "TShirt") {
      figure.hasHead = false;
      if (type == "TShirt") figure.shirt = {cover.color, cover.color}, figure.sleeves = "short";
      figure.draw(brush, {0.5, 0.84}, 2.2);
      if (type == "TShirt")
        fitted(brush, item.shape, Rect(0.36, 0.33, 0.64, 0.61), {cover.second, darker(cover.second, 0.2)});
    } else if (type == "Pants") {
      figure.hasHead = false;
      figure.draw(brush, {0.5, 0.2}, 2);
    } else if (type == "BodyParts") {
      figure = {.skin = lighter(cover.color, 0.4), .shirt = cover, .pants = cover, .build = item.shape};
      figure.draw(brush, {0.5, 0.62}, 0.88);
    } else if (type == "Torso" || type.ends_with("Arm") || type.ends_with("Leg")) {
      limb(brush, item);
    } else if (type == "Head" && item.shape == "egg") {
      block(brush, "ball", Rect(0.22, 0.12, 0.78, 0.88), cover);
    } else {
      fitted(brush, item.shape, Rect(0.14, 0.12, 0.86, 0.88), cover);
    }
  });
}

std::string personPicture(const Look& look, bool isHeadShot, Size size) {
  return paint(size, "", [&](Brush& brush) {
    if (!look.background.empty()) {
      const Color back = colorOf(look.background);
      brush.gradient(lighter(back, 0.55), lighter(back, 0.2));
      brush.all();
    }
    Figure figure{.skin = colorOf(look.skin)};
    for (const Item* item : look.items) wear(figure, *item);
    if (isHeadShot) return figure.draw(brush, {brush.width / 2, 1.42}, 2);
    const double height = figure.hat.empty() ? 0.88 : 0.78;  // room for the hat
    figure.draw(brush, {brush.width / 2, 0.94 - 0.34 * height}, height);
  });
}

}  // namespace site
