#pragma once

#include "avatar/wardrobe/EditorRules.h"
#include "avatar/wardrobe/thunks.h"
#include "tests/common/Client.h"

namespace avatar {

// A signed-in user whose avatar service answers as a test says.
class WardrobeTest : public Client {
 protected:
  void use(Editor editor) {
    rig.host().settings.set("UniAppEnableAERedesign3", editor == Editor::Redesigned ? "true" : "false");
  }
  Promise<Done> wearPackage(std::vector<AssetId> assets) {
    return thunks::WearAssets(session, Promise<std::vector<AssetId>>::resolve(std::move(assets)));
  }
  std::vector<std::string> asked() {  // since it was last asked: "GET avatar/v1/avatar", "POST ... body"
    std::vector<std::string> calls;
    for (; _seen < rig.requests().size(); ++_seen) {
      const engine::WebRequest& request = rig.requests()[_seen];
      calls.push_back(request.method + " " + request.url.substr(8) + (request.body.empty() ? "" : " " + request.body));
    }
    return calls;
  }

 private:
  std::size_t _seen = 0;
};

}  // namespace avatar
