#include "app/sign_up/Greeter.h"

#include "engine/scene/Figure.h"
#include "engine/scene/Model.h"
#include "widgets/figures/AvatarViewportFrame.h"

namespace app {

using namespace vuxel;

namespace {

const AvatarDescription SKIN = {
    .headColor = rgb(233, 185, 142), .leftArmColor = rgb(233, 185, 142), .rightArmColor = rgb(233, 185, 142)};

engine::Things clothes() {
  const Color navy = rgb(36, 54, 94), gold = rgb(232, 185, 74), white = rgb(244, 241, 234), red = rgb(201, 47, 63);
  const Color hair = rgb(181, 72, 59), jeans = rgb(63, 106, 158), dark = rgb(43, 43, 49);
  const auto wear = [](const char* kind, const char* shape, const engine::Cover& cover) {
    return std::vector{share(engine::Thing{std::string("keeper ") + kind, kind, shape, cover})};
  };
  return {{"HatAccessory", wear("Hat", "lighthouse", {white, red, "hoops"})},
          {"HairAccessory", wear("Hair", "curls", {hair, hair})},
          {"Face", wear("Face", "grin", {dark, white})},
          {"Shirt", wear("Shirt", "long+buttons", {navy, gold, "plain"})},
          {"Pants", wear("Pants", "long", {jeans, jeans})},
          {"NeckAccessory", wear("Neck", "scarf", {red, red})}};
}

}  // namespace

void Greeter::init() {
  _figure = create(Kind::Model);
  engine::shapeFigure(*_figure, SKIN, RigType::R15, clothes());
}

Element Greeter::render() {
  return make<widgets::AvatarViewportFrame>(
      {.model = _figure,
       .move = _move,
       .cameraTurn = {-8, 12, 0},
       .bottomOffsetScale = 0.05,
       .attributes = {LightDirection = {-40, -20, 60}, LightColor = rgb(180, 180, 180)}});
}

}  // namespace app
