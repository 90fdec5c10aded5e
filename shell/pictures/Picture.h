#pragma once

#include <string>

#include "packages/vello/Animated.h"
#include "packages/vuxel/Component.h"
#include "shell/look/Look.h"
#include "shell/pictures/PictureId.h"

namespace shell {

struct PictureProps {
  PictureId picture = {};
  std::string instead = {};                // the icon of one that there isn't; in the middle, half as large
  bool hasSpinner = true;                  // when it takes its time
  bool isAwaited = false;                  // one without an id: it will come
  bool keepsOld = false;                   // until the next one is here
  Attributes attributes = {}, image = {};  // of the whole, and of the picture alone
  std::string address = {};                // from the store; "" until it is here
  bool operator==(const PictureProps&) const = default;
};

struct PictureState {
  bool isSlow = false, hasFailed = false;
  bool operator==(const PictureState&) const = default;
};

// A picture of the site, which fades in as soon as it is drawn. It fills the box around it.
//
//   make<Picture>({.picture = {PictureKind::Head, friendId}, .instead = PROFILE_ICON})
class Picture : public vuxel::Component<PictureProps, PictureState> {
 public:
  static void mapState(const kelta::State& store, Props& props);

 private:
  void didMount() override { run(load()); }
  void didUpdate(const Props& previous, const PictureState&) override;
  vuxel::Element render() override;
  Promise<Done> load();

  Newest _turns;
  std::string _shownBefore;
  vello::Animated _shown{motions::PANEL};
};

}  // namespace shell
