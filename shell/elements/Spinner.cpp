#include "shell/elements/Spinner.h"

namespace shell {

vuxel::Element Spinner::render() {
  return vuxel::ImageLabel({_frames.follow(), Image = "kvrasset://textures/ui/Shell/Icons/LoadingSpinner@1080.png",
                            Size = 100, At = HALF, props.attributes, Rotation = _angle});
}

}  // namespace shell
