#include "shell/pictures/Picture.h"

#include "common/session/Session.h"
#include "shell/elements/Spinner.h"
#include "shell/pictures/slices.h"
#include "shell/pictures/thunks.h"

namespace shell {

using namespace vuxel;

void Picture::mapState(const kelta::State& store, Props& props) {
  const std::string* const address = store[slices::Pictures].find(props.picture.key());
  props.address = address ? *address : "";
}

void Picture::didUpdate(const Props& previous, const PictureState&) {
  if (!(props.picture == previous.picture) || props.isAwaited != previous.isAwaited) run(load());
}

Promise<Done> Picture::load() {
  constexpr double PATIENCE = 0.5;
  const Newest::Turn turn = _turns.begin();
  setState([](PictureState& now) { now = {}; });
  if (!props.address.empty() || (props.picture.id.empty() && !props.isAwaited)) co_return Done{};
  after(PATIENCE, [this, turn] {
    if (turn.isCurrent()) setState(&PictureState::isSlow, true);
  });
  if (props.picture.id.empty()) co_return Done{};
  // As long as somebody sees its place: the site may have been out of order.
  while (turn.isCurrent() && !(co_await thunks::FetchPicture(service<Session>(), props.picture).outcome()).isSuccess())
    setState(&PictureState::hasFailed, true);
  co_return Done{};
}

Element Picture::render() {
  const std::string address = props.address.empty() && props.keepsOld ? _shownBefore : props.address;
  const bool isHere = !address.empty();
  _shownBefore = address;
  const Binding<double>& shown = _shown.to(isHere ? 1 : 0);
  Children inside;
  const bool isMissing = state.hasFailed || (props.picture.id.empty() && !props.isAwaited);
  const bool hasNothing = isMissing || (state.isSlow && !props.hasSpinner);
  if (!isHere && hasNothing && !props.instead.empty()) {
    inside = {{"Instead", ImageLabel({Image = props.instead, ScaleType = PictureFit::Fit, At = HALF, Size = HALF})}};
  } else if (!isHere && !isMissing && props.hasSpinner && state.isSlow) {
    inside = {{"Spinner",
               make<Spinner>({.attributes = {MaxSize = Vector2(100, 100), Size = HALF, SizeFrom = Side::Height}})}};
  }
  return Frame(
      {Size = WHOLE, props.attributes},
      {{"Picture", ImageLabel({Image = address, ScaleType = PictureFit::Crop, Size = WHOLE,
                               ImageTransparency = shown.map([](double now) { return 1 - now; }), props.image})},
       {"Inside", Fragment(std::move(inside))}});
}

}  // namespace shell
