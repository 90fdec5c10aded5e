#include <cmath>
#include <numbers>

#include "common/catalog/AssetType.h"
#include "engine/scene/things/Clothes.h"
#include "engine/scene/things/Movement.h"
#include "site/Pictures.h"
#include "site/pictures/Brush.h"
#include "site/wardrobes.h"

namespace site {

namespace {

engine::Thing thingOf(const Item& item) {
  return {item.id, item.type, item.shape, {colorOf(item.color), colorOf(item.color2), item.pattern}};
}

void wear(engine::Portrait& portrait, const engine::Thing& thing) {
  portrait.worn[std::string(descriptionProperty(assetTypeOf(thing.kind)))].push_back(share(thing));
}

// Where it can be told from others. A jump is in the air later.
engine::Turns poseOf(const engine::Thing& movement) {
  const bool isSet = movement.kind == "AvatarAnimations";
  const engine::Movement all = engine::movementOf(isSet ? "RunAnim" : movement.kind, movement.shape);
  return all.at(all.duration * (movement.kind == "JumpAnim" ? 0.54 : 0.3));
}

constexpr Color CLAY = rgb(206, 212, 220);  // of whoever only shows the thing

AvatarDescription painted(Color color) {
  return {.headColor = color,
          .torsoColor = color,
          .leftArmColor = color,
          .rightArmColor = color,
          .leftLegColor = color,
          .rightLegColor = color};
}

// Somebody who moves, in the movement's colours.
engine::Portrait mover(const engine::Thing& movement) {
  engine::Portrait portrait{.description = painted(lighter(movement.cover.color, 0.55)), .pose = poseOf(movement)};
  const engine::Cover trousers = {movement.cover.second, movement.cover.second};
  wear(portrait, {"", "Shirt", "long", movement.cover});
  wear(portrait, {"", "Pants", "long", trousers});
  wear(portrait, {"", "Hair", "crop", trousers});
  return portrait;
}

engine::Portrait model(const engine::Thing& thing) {
  engine::Portrait portrait{.description = painted(CLAY),
                            .pose = {{"LeftUpperArm", {.turn = {0, 0, -9}}},
                                     {"RightUpperArm", {.turn = {0, 0, 9}}},
                                     {"LeftUpperLeg", {.turn = {4, 0, -4}}},
                                     {"RightUpperLeg", {.turn = {-4, 0, 4}}}}};
  wear(portrait, thing);
  const std::string& kind = thing.kind;
  const bool isTop = kind == "Shirt" || kind == "TShirt", isHead = kind == "Hair" || kind == "Face" || kind == "Head";
  portrait.shows = [=](std::string_view solid) {
    const std::string_view part = engine::bodyPartOf(solid);
    if (isHead) return part == "Head";
    if (isTop) return solid == "UpperTorso" || part.ends_with("Arm");
    if (kind == "Pants") return solid == "LowerTorso" || part.ends_with("Leg");
    return part == kind;
  };
  return portrait;
}

}  // namespace

engine::Portrait portraitOf(const Avatar& avatar, const World& world) {
  const auto color = [&](const char* part) { return colorOf(world.bodyColors.at(avatar.colors.at(part)).color); };
  const auto scale = [&](const char* name) { return avatar.scales.at(name); };
  engine::Portrait portrait{.description = {.height = scale("height"),
                                            .width = scale("width"),
                                            .depth = scale("depth"),
                                            .head = scale("head"),
                                            .proportion = scale("proportion"),
                                            .bodyType = scale("bodyType"),
                                            .headColor = color("headColorId"),
                                            .torsoColor = color("torsoColorId"),
                                            .leftArmColor = color("leftArmColorId"),
                                            .rightArmColor = color("rightArmColorId"),
                                            .leftLegColor = color("leftLegColorId"),
                                            .rightLegColor = color("rightLegColorId")},
                            .rig = avatar.type == "R6" ? RigType::R6 : RigType::R15};
  for (const std::string& id : avatar.items) wear(portrait, thingOf(world.items.at(id)));
  const auto wears = [&](const char* property) { return portrait.worn.contains(property); };
  if (!wears("Torso") && !wears("Pants")) {
    if (!wears("Shirt")) wear(portrait, thingOf(world.items.at(DEFAULT_SHIRTS.front())));
    wear(portrait, thingOf(world.items.at(DEFAULT_PANTS.front())));
  }
  if (wears("Gear")) portrait.pose = engine::movementOf("ToolAnim", "").at(0);
  portrait.pose.merge(engine::movementOf("IdleAnim", "").at(0));
  return portrait;
}

namespace {

// On nothing a soft light rim keeps what is dark apart from a dark page.
void show(Brush& brush, const drawing::Bitmap& picture, bool hasRim) {
  constexpr int COPIES = 8;
  const double rim = std::min(0.011 * picture.height, 2.0);
  const drawing::Surface surface = surfaceOf(picture);
  cairo_scale(brush.cairo, 1.0 / picture.height, 1.0 / picture.height);
  brush.color({1, 1, 1}, 0.15);
  for (int i = 0; hasRim && i < COPIES; ++i) {
    const double angle = i * 2 * std::numbers::pi / COPIES;
    cairo_mask_surface(brush.cairo, surface.get(), rim * std::cos(angle), rim * std::sin(angle));
  }
  cairo_set_source_surface(brush.cairo, surface.get(), 0, 0);
  brush.all();
}

}  // namespace

std::string itemPicture(const Item& item, Size size) {
  const engine::Thing thing = thingOf(item);
  const bool isMovement = thing.kind.ends_with("Anim") || thing.kind == "Emote" || thing.kind == "AvatarAnimations";
  const bool isShownOnSomebody = thing.kind == "Hair" || thing.kind == "Pants";
  drawing::Bitmap picture;
  if (!isMovement && !isShownOnSomebody) picture = engine::pictureOf(thing, size.width, size.height);
  if (picture.pixels.empty())
    picture = engine::pictureOf(isMovement ? mover(thing) : model(thing), size.width, size.height);
  return paint(size, "", [&](Brush& brush) { show(brush, picture, true); });
}

std::string personPicture(const engine::Portrait& portrait, const std::string& background, Size size) {
  return paint(size, "", [&](Brush& brush) {
    if (!background.empty()) {
      const Color back = colorOf(background);
      brush.gradient(lighter(back, 0.55), lighter(back, 0.2));
      brush.all();
    }
    show(brush, engine::pictureOf(portrait, size.width, size.height), background.empty());
  });
}

}  // namespace site
