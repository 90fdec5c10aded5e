#pragma once

#include <string>

#include "packages/vuxel/Component.h"

namespace widgets {

struct LoadableImageProps {
  std::string image = {};         // its address; "" never loads
  std::string loadingImage = {};  // stands in for it
  bool useShimmerAnimationWhileLoading = false;
  Callback<void()> onLoaded = {};  // hears of an image that was still to come
  Attributes attributes = {};      // of the ImageLabel
  bool operator==(const LoadableImageProps&) const = default;
};

// A picture from the web, with something to see until it is here. One that could not be had counts as here, too.
class LoadableImage : public vuxel::Component<LoadableImageProps> {
 public:
  static bool isLoaded(const std::string& image);  // it would be seen at once

 private:
  void didMount() override { run(load()); }
  void didUpdate(const Props& previous, const vuxel::NoState&) override;
  vuxel::Element render() override;

  Promise<Done> load();
  Newest _newest;
};

}  // namespace widgets
