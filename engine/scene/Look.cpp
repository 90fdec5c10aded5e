#include "engine/scene/Look.h"

#include "engine/Engine.h"
#include "engine/Object.h"
#include "engine/painting/Painter.h"

namespace engine {

namespace {

struct LookPart : ObjectPart {
  Shared<SolidLook> look;
};

}  // namespace

void setLook(Object& solid, Shared<SolidLook> look) {
  if (lookOf(solid) == look) return;
  auto part = std::make_unique<LookPart>();
  part->look = std::move(look);
  solid.imagePart = std::move(part);
  solid.engine().painter().invalidate();
}

const Shared<SolidLook>& lookOf(const Object& solid) {
  static const Shared<SolidLook> NONE;
  const bool isSolid = solid.kind() == Kind::Solid && solid.imagePart;
  return isSolid ? static_cast<const LookPart&>(*solid.imagePart).look : NONE;
}

}  // namespace engine
