#include <algorithm>

#include "packages/gamepad/Section.h"
#include "packages/vello/Motor.h"
#include "packages/vuxel/Component.h"
#include "shell/games/slices.h"
#include "shell/look/Look.h"
#include "shell/look/sounds.h"
#include "shell/pictures/Picture.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

struct ImageViewerProps {
  PlaceId placeId = {};
  int first = 0;  // shown at first
  bool isOnTop = false;
  std::vector<AssetId> images = {};  // from the store
  bool operator==(const ImageViewerProps&) const = default;
};

struct ImageViewerState {
  int shown = 0, before = 0;
  int way = 1;  // in which the person goes
  bool operator==(const ImageViewerState&) const = default;
};

std::vector<AssetId> imagesOf(const kelta::State& store, const PlaceId& placeId) {
  const Shared<Place> place = store[slices::Places].get(placeId);
  return place && place->images ? *place->images : std::vector<AssetId>();
}

// A game's pictures over its page, one at a time. Left and right lead round.
class ImageViewer : public Component<ImageViewerProps, ImageViewerState> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.images = imagesOf(store, props.placeId); }

 private:
  void init() override {
    setState(&ImageViewerState::shown, props.first);
    setState(&ImageViewerState::before, props.first);
  }
  void didMount() override { play(Sound::OverlayOpen); }

  int count() const { return static_cast<int>(props.images.size()); }
  void go(int way) {
    if (count() < 2) return;
    play(Sound::MoveSelection);
    setState([&](ImageViewerState& next) {
      next.before = next.shown;
      next.shown = (next.shown + way + count()) % count();
      next.way = way;
    });
    _motor.reset(0);
    _way.set(0);
    _motor.setGoal(1, motions::PANEL);
  }

  Element picture(int index) const {
    constexpr double WIDTH = 1030, HEIGHT = 580, OUTSIDE = 1.5;
    const double way = state.way;
    const bool isShown = index == state.shown, isLeaving = !isShown && index == state.before;
    const auto place = _way.map([=](double now) {
      const double offset = isShown ? way * (1 - now) : isLeaving ? -way * now : OUTSIDE;
      return Length2(0.5 + OUTSIDE * offset, -WIDTH / 2, 0.5, -HEIGHT / 2);
    });
    return Frame({Size = {WIDTH, HEIGHT}, Position = place},
                 {{"Picture", make<Picture>({.picture = {PictureKind::Screenshot, props.images[index]}})}});
  }

  Element render() override {
    std::vector<int> near = {state.shown, state.before};  // and those that may come next
    if (count() > 0) near.insert(near.end(), {(state.shown + 1) % count(), (state.shown + count() - 1) % count()});
    std::ranges::sort(near);
    near.erase(std::ranges::unique(near).begin(), near.end());
    Children band;
    for (const int index : near)
      if (index < count()) band.push_back({std::to_string(index), picture(index)});
    if (count() > 1) {
      const auto arrow = [](const char* name, double x) {
        return ImageLabel({Image = std::string("kvrasset://textures/ui/Settings/Slider/") + name, Size = 90,
                           AnchorPoint = {0.5, 0.5}, Position = {HALF + x, HALF}});
      };
      band.push_back({"Left", arrow("Left.png", -595)});
      band.push_back({"Right", arrow("Right.png", 595)});
    }
    band.push_back({"Count", TextLabel({look(type::LEAST, colors::TEXT),
                                        Text = std::to_string(state.shown + 1) + "/" + std::to_string(count()),
                                        Size = {200, 32}, At = {HALF, WHOLE - 6}})});
    return make<gamepad::Section>(
        {.isFocused = props.isOnTop,
         .keys = {{KeyCode::ButtonB, [this] { dispatch(actions::CloseScreen{context<ScreenPlace>().number}); }}},
         .isModal = true,
         .leads = {{Direction::Left, [this] { go(-1); }}, {Direction::Right, [this] { go(1); }}},
         .children = {{"Band", Frame({Position = {-BEYOND.x, 226}, Size = {WHOLE + 2 * BEYOND.x, 668},
                                      BackgroundColor = colors::PANEL, ClipsDescendants = true, selectableByLook()},
                                     std::move(band))}}});
  }

  Binding<double> _way{1};
  vello::Motor _motor{1, [this](double way) { _way.set(way); }};
};

const ScreenRegistration IMAGES{
    Screen::GameImages,
    {.make =
         [](const Route& route, bool isOnTop) {
           return make<ImageViewer>({.placeId = route.placeId, .first = route.code, .isOnTop = isOnTop});
         },
     .report =
         [](const kelta::State& store, const Route& route) {
           return analytics::Fields{{"WidgetName", "ImageOverlay"},
                                    {"Selected", std::to_string(route.code + 1) + "/" +
                                                     std::to_string(imagesOf(store, route.placeId).size())}};
         },
     .level = [](const Route&) { return Level::Panel; },
     .hidesBelow = false}};

}  // namespace

}  // namespace shell
