#include "widgets/pictures/LoadableImage.h"

#include <set>

#include "common/style/AppTheme.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/Local.h"
#include "widgets/pictures/Shimmer.h"

namespace widgets {

using namespace vuxel;

namespace {

struct LoadedImages {
  std::set<std::string> addresses;
};

Promise<Done> preload(std::string image) {  // to its end, though nobody may need it any more
  co_await engine::current().host().content.preload({image});
  engine::local<LoadedImages>().addresses.insert(std::move(image));
  co_return Done{};
}

}  // namespace

bool LoadableImage::isLoaded(const std::string& image) {
  return engine::local<LoadedImages>().addresses.contains(image);
}

void LoadableImage::didUpdate(const Props& previous, const NoState&) {
  if (props.image != previous.image) run(load());
}

Promise<Done> LoadableImage::load() {
  const Newest::Turn turn = _newest.begin();
  if (props.image.empty() || isLoaded(props.image)) co_return Done{};
  co_await preload(props.image);
  if (!turn.isCurrent()) co_return Done{};
  renderAgain();
  props.onLoaded();
  co_return Done{};
}

Element LoadableImage::render() {
  if (isLoaded(props.image)) return ImageLabel({props.attributes, Image = props.image});
  if (!props.useShimmerAnimationWhileLoading) return ImageLabel({props.attributes, Image = props.loadingImage});
  return ImageLabel({props.attributes, BackgroundColor = appTheme().ShimmerPanel},
                    {{"Shimmer", make<ShimmerAnimation>({})}});
}

}  // namespace widgets
