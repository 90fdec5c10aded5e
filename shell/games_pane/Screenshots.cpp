#include "shell/games_pane/Screenshots.h"

#include "packages/vello/Animated.h"
#include "shell/pictures/Picture.h"
#include "shell/pictures/slices.h"

namespace shell {

using namespace vuxel;

namespace {

struct ScreenshotProps {
  AssetId image = {};
  bool isShown = false;
  bool operator==(const ScreenshotProps&) const = default;
};

class Screenshot : public Component<ScreenshotProps> {
  Element render() override {
    return Frame(
        {Size = WHOLE, Transparency = _shown.to(props.isShown ? 1 : 0).map([](double now) { return 1 - now; })},
        {{"Picture", make<Picture>({.picture = {PictureKind::Screenshot, props.image}})}});
  }
  vello::Animated _shown{{.frequency = 1}};
};

}  // namespace

void Screenshots::mapState(const kelta::State& store, Props& props) {
  props.isFirstHere = !props.images.empty() &&
                      store[slices::Pictures].contains(PictureId{PictureKind::Screenshot, props.images.front()}.key());
}

void Screenshots::didUpdate(const Props& previous, const ScreenshotsState&) {
  if (props.images == previous.images) return;
  _seen = 0;
  setState(&ScreenshotsState::shown, 0);
}

void Screenshots::pass(double seconds) {
  constexpr double EACH = 4;
  if (!props.isFirstHere || (_seen += seconds) < EACH) return;
  _seen = 0;
  setState(&ScreenshotsState::shown, (state.shown + 1) % static_cast<int>(props.images.size()));
}

Element Screenshots::render() {
  const int count = static_cast<int>(props.images.size());
  Children pictures;
  for (const int step : {-1, 0, 1}) {  // the last one goes, the next one gets ready
    const AssetId& image = props.images.at(static_cast<std::size_t>((state.shown + step + count) % count));
    const bool isThere = std::ranges::find(pictures, image, &Child::key) != pictures.end();
    if (!isThere) pictures.push_back({image, make<Screenshot>({.image = image, .isShown = step == 0})});
  }
  return Frame({Size = WHOLE, props.attributes, _time.follow()}, std::move(pictures));
}

}  // namespace shell
