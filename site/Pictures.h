#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/painting/FigurePicture.h"
#include "site/World.h"

// The site's pictures, as PNG: always the same for one thing, and none like another's.
namespace site {

struct Size {
  int width = 0, height = 0;
};

std::string gamePicture(const Game& game, int number, Size size);  // 0: its icon
std::string itemPicture(const Item& item, Size size);              // on nothing
// `background` is a colour: "#F4CFAE". "": they stand on nothing.
std::string personPicture(const engine::Portrait& portrait, const std::string& background, Size size);

engine::Portrait portraitOf(const Avatar& avatar, const World& world);

// Drawn in the background: what it reads of the world never changes. Empty for what does not exist.
using Drawing = std::function<std::string()>;

// A thing to wear, a game's icon by its place, or one of its pictures: the place and two digits.
Drawing assetPicture(const std::string& id, Size size, const World& world);

}  // namespace site
