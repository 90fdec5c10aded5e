#include "engine/scene/Look.h"

#include <algorithm>
#include <map>
#include <vector>

#include "engine/Engine.h"
#include "engine/Local.h"
#include "engine/Object.h"
#include "engine/painting/Painter.h"

namespace engine {

namespace {

struct LookPart : ObjectPart {
  Shared<SolidLook> look;
};

// What has been drawn and shaped, for as long as something shows it, and some time longer.
struct Kept {
  std::map<std::string, Shared<Painting>> paintings;
  std::vector<Shared<SolidLook>> looks;
};

template <class List, class Look>
void forgetUnused(List& list, const Look& look) {
  constexpr std::size_t MANY = 300;
  if (list.size() > MANY) std::erase_if(list, [&](const auto& kept) { return look(kept).use_count() == 1; });
}

Shared<Painting> keptPainting(const Shared<Painting>& painting) {
  auto& paintings = local<Kept>().paintings;
  const auto found = paintings.find(painting->name);
  if (found != paintings.end()) return found->second;
  forgetUnused(paintings, [](const auto& entry) -> const Shared<Painting>& { return entry.second; });
  return paintings[painting->name] = painting;
}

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

Shared<SolidLook> keptLook(SolidLook look) {
  if (look.painting && !look.painting->name.empty()) look.painting = keptPainting(look.painting);
  auto& looks = local<Kept>().looks;
  const auto found = std::ranges::find_if(looks, [&](const Shared<SolidLook>& kept) { return *kept == look; });
  if (found != looks.end()) return *found;
  forgetUnused(looks, [](const auto& kept) -> const Shared<SolidLook>& { return kept; });
  looks.push_back(share(std::move(look)));
  return looks.back();
}

}  // namespace engine
