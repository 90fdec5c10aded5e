#include "site/Pictures.h"
#include "site/Site.h"
#include "site/services.h"

namespace site {

namespace {

int sideOf(const std::string& text) {
  int side = 150;
  std::from_chars(text.data(), text.data() + text.size(), side);
  return std::clamp(side, 1, 1920);
}

}  // namespace

void addThumbnails(Site& site) {
  // "Avatar.ashx", "AvatarHeadShot.ashx", "GameIcon.ashx", "Asset.ashx"
  site.on("GET", "www", "Thumbs/{kind}", [&world = site.world](const Call& call) -> Reply {
    const bool isPerson = call["kind"].starts_with("Avatar");
    const std::string id = call["id"] + call["assetId"] + call["userId"];  // the kinds name it differently
    if (isPerson ? !world.people.contains(id) : !world.places.contains(id)) return Reply::notFound();
    const int width = sideOf(call["width"]);
    const int height = sideOf(call["height"]);
    return Reply::png(isPerson ? portrait(id, width, height) : scenery(id, width, height));
  });

  site.on("GET", "api", "users/{userId}/thumbnail", [&world = site.world](const Call& call) -> Reply {
    if (!world.people.contains(call["userId"])) return Reply::notFound();
    const std::string size = call["size"];
    const std::size_t by = size.find('x');
    if (by == std::string::npos) return Reply::error(400, "BadSize");
    return Json::record({{"address", "kvrthumb://type=" + call["type"] + "&id=" + call["userId"] +
                                         "&w=" + size.substr(0, by) + "&h=" + size.substr(by + 1)},
                         {"isFinal", true}});
  });
}

}  // namespace site
