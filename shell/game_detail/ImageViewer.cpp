#include "packages/gamepad/Section.h"
#include "packages/vello/Animated.h"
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
  int picture = 0;  // it counts on where they begin anew
  bool isOnTop = false;
  std::vector<AssetId> images = {};  // from the store
  bool operator==(const ImageViewerProps&) const = default;
};

std::vector<AssetId> imagesOf(const kelta::State& store, const PlaceId& placeId) {
  const Shared<Place> place = store[slices::Places].get(placeId);
  return place && place->images ? *place->images : std::vector<AssetId>();
}

int indexOf(int picture, int count) { return (picture % count + count) % count; }

std::string placeOf(int picture, int count) {  // "3/7"
  return std::to_string(count > 0 ? indexOf(picture, count) + 1 : 0) + "/" + std::to_string(count);
}

// A game's pictures over its page, one at a time. Left and right lead round.
class ImageViewer : public Component<ImageViewerProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) { props.images = imagesOf(store, props.placeId); }

 private:
  void didMount() override { play(Sound::OverlayOpen); }

  int count() const { return static_cast<int>(props.images.size()); }
  void go(int way) {
    constexpr double VOLUME = 0.35;  // as where the selection itself moves
    if (count() < 2) return;
    play(Sound::MoveSelection, VOLUME);
    dispatch(
        actions::ChangeRoute{context<ScreenPlace>().number,
                             {.screen = Screen::GameImages, .placeId = props.placeId, .picture = props.picture + way}});
  }

  Element picture(int picture, const Binding<double>& shown) const {
    constexpr double WIDTH = 1030, HEIGHT = 580;
    const AssetId& image = props.images[static_cast<std::size_t>(indexOf(picture, count()))];
    const auto place =
        shown.map([picture](double now) { return Length2(0.5 + picture - now, -WIDTH / 2, 0.5, -HEIGHT / 2); });
    return Frame({Size = {WIDTH, HEIGHT}, Position = place},
                 {{"Picture", make<Picture>({.picture = {PictureKind::Screenshot, image}})}});
  }

  Children band() {
    if (count() == 0) return {};
    const int beside = count() > 1 ? 2 : 0;  // on their way in or out, or the next to come
    const Binding<double>& shown = _shown.to(props.picture);
    Children band;
    for (int one = props.picture - beside; one <= props.picture + beside; ++one)
      band.push_back({std::to_string(one), picture(one, shown)});
    if (count() > 1) {
      const auto arrow = [](const char* name, double x) {
        return ImageLabel({Image = std::string("kvrasset://textures/ui/Settings/Slider/") + name, Size = 90,
                           AnchorPoint = {0.5, 0.5}, Position = {HALF + x, HALF}});
      };
      band.push_back({"Left", arrow("Left.png", -595)});
      band.push_back({"Right", arrow("Right.png", 595)});
    }
    band.push_back({"Count", TextLabel({look(type::LEAST, colors::TEXT), Text = placeOf(props.picture, count()),
                                        Size = {200, 32}, At = {HALF, WHOLE - 6}})});
    return band;
  }

  Element render() override {
    return make<gamepad::Section>(
        {.isFocused = props.isOnTop,
         .keys = {{KeyCode::ButtonB, [this] { dispatch(actions::CloseScreen{context<ScreenPlace>().number}); }}},
         .isModal = true,
         .leads = {{Direction::Left, [this] { go(-1); }}, {Direction::Right, [this] { go(1); }}},
         .children = {{"Band", Frame({Position = {-BEYOND.x, 226}, Size = {WHOLE + 2 * BEYOND.x, 668},
                                      BackgroundColor = colors::PANEL, ClipsDescendants = true, selectableByLook()},
                                     band())}}});
  }

  vello::Animated _shown{motions::PANEL};
};

const ScreenRegistration IMAGES{
    Screen::GameImages,
    {.make =
         [](const Route& route, bool isOnTop) {
           return make<ImageViewer>({.placeId = route.placeId, .picture = route.picture, .isOnTop = isOnTop});
         },
     .report =
         [](const kelta::State& store, const Route& route) {
           return analytics::Fields{
               {"WidgetName", "ImageOverlay"},
               {"Selected", placeOf(route.picture, static_cast<int>(imagesOf(store, route.placeId).size()))}};
         },
     .level = [](const Route&) { return Level::Panel; },
     .hidesBelow = false}};

}  // namespace

}  // namespace shell
