#pragma once

#include <string_view>

#include "engine/ObjectRef.h"

namespace scene {

// A model made of data/sceneries/NAME.tsv, without a parent: "Stage", "Room", "City", "Space", "Volcano".
//
// Each row is an object: `path` names those that it stands in, which are models where no row makes them; `more` are
// attributes and their values. A solid's `form` is a box, ball, tube, cone, ring, floor or spot, or nothing: a part of
// it is each row below without a `path`, placed from the solid's middle. A floor is lit finely; a spot is soft and lies
// flat.
ObjectRef makeScenery(std::string_view name);

// The world's sun, sky and fog become those of a Lighting that a scenery has brought.
void useSky(const Object& sky);

}  // namespace scene
