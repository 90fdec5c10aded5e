#include "app/sign_in/LogoWithContentsLayout.h"

#include <algorithm>

#include "common/navigation/slices.h"
#include "common/navigation/thunks.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "widgets/frames/AboveKeyboard.h"
#include "widgets/frames/FullscreenPageWithSafeArea.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double TOP_BUTTON = 44;

}  // namespace

void showFocused(double above, const Object* page) {
  const ObjectRef box = engine::current().input().focusedBox();
  Object* const frame = box ? box->above(Kind::ScrollingFrame) : nullptr;
  if (!frame || (page && page != frame)) return;
  const double below = box->get(PositionOnScreen).y - frame->get(PositionOnScreen).y - above;
  frame->set({CanvasPosition = {0, std::max(frame->get(CanvasPosition).y + below, 0.0)}});
}

Element BackgroundFill(const char* image) {
  return ImageLabel({Size = WHOLE, ScaleType = PictureFit::Crop, Image = image});
}

void LogoWithContentsLayout::mapState(const kelta::State& store, Props& props) {
  const engine::Insets& inset = store[slices::GlobalGuiInset];
  const RouteHistory& history = store[slices::Navigation].history;
  const Route& route = currentRoute(store);
  props.formFactor = store[slices::FormFactor];
  props.bottomInset = inset.bottom;
  props.height = store[slices::ScreenSize].y - inset.top - inset.bottom - store[slices::TopBar].statusBarHeight;
  props.pagesAboveLanding =
      static_cast<int>(route->size()) - getIndexOfTopMostPage(AppPage::Landing, history).value_or(0);
}

void LogoWithContentsLayout::init() { widgets::followKeyboard(*this); }

Element LogoWithContentsLayout::renderTopButton() {
  const auto leave = [this] {
    props.topButtonActivatedTracking();
    if (props.topButtonEnabled) dispatch(thunks::NavigateBack);
  };
  const char* const icon =
      props.pagesAboveLanding <= 1 ? "UniApp/icons/navigation/close" : "UniApp/icons/navigation/pushBack";
  return ImageButton({Size = TOP_BUTTON, Activated = leave},
                     {{"Icon", ImageLabel({Size = 27, At = HALF, Image = icon, ImageColor = theme().TextEmphasis})}});
}

Element LogoWithContentsLayout::render() {
  constexpr double LOGO = 80;
  const bool isCompact = props.formFactor == FormFactor::COMPACT;
  const double height = std::max(props.height, 0.0), contentsHeight = state.contentsHeight;
  const double logoShare = isCompact ? 0.15 : 0.25, bodyShare = isCompact ? 0.3 : 0.45;
  const double hidden = widgets::coveredByKeyboard(props.bottomInset);
  const Binding<double>& covered = _covered.to(hidden, widgets::keyboardSpring());
  const auto room = covered.map([=](double below) { return std::max(height - below, 0.0); });
  // Above the contents. They and the logo move up as far as the room needs it, but leave the button's place free.
  const auto above = [=](double free) {
    return std::min(height * bodyShare, std::max(free - contentsHeight, TOP_BUTTON));
  };

  const double logoPart = logoShare / bodyShare;
  const auto logoAt = room.map([=](double free) { return Length2(HALF, above(free) * logoPart); });
  const auto isHidden = room.map([=](double free) { return above(free) * (1 - logoPart) < LOGO / 2 ? 1.0 : 0.0; });
  const Element logo = ImageLabel({ImageTransparency = isHidden, Size = {0.7 * WHOLE, LOGO}, MaxSize = {460, LOGO},
                                   AnchorPoint = {0.5, 0.5}, Position = logoAt, ScaleType = PictureFit::Fit,
                                   Image = "kvrasset://textures/ui/UniApp/graphic/Auth/logo_white_1x.png"});
  const auto middle = room.map([=, isAtBottom = props.isAtBottom](double free) {
    const double top = isAtBottom ? std::max(free - contentsHeight, above(free)) : above(free);
    return Length2(HALF, top + contentsHeight / 2);
  });
  const Element vignette = ImageLabel({Size = WHOLE, AspectRatio = 1, AnchorPoint = {0.5, 0.5}, Position = middle,
                                       Image = "kvrasset://textures/ui/UniApp/graphic/Auth/reversevignette.png"});
  const auto measure = [this](Object& box) {
    setState(&LogoWithContentsLayoutState::contentsHeight, box.get(SizeOnScreen).y);
  };
  const Element contents =
      Column({changed(SizeOnScreen) = measure, HorizontalAlignment = Align::Center}, {{"Contents", props.contents}});
  const Element body = Column({MinSize = room.map([](double free) {
                                 return Vector2{0, free};
                               }),
                               PaddingTop = room.map([=](double free) { return Length(above(free)); }),
                               VerticalAlignment = props.isAtBottom ? Align::End : Align::Start},
                              {{"Body", contents}});
  const Element canvas =
      ScrollingFrame({Size = covered.map([](double below) { return Length2(WHOLE, WHOLE - below); }),
                      FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 0,
                      changed(SizeOnScreen) = [](const Object& page) { showFocused(ABOVE_FOCUSED, &page); }},
                     {{"Column", body}, {"Logo", logo}});
  return make<widgets::FullscreenPageWithSafeArea>(
      {.background = theme().BackgroundDefault,
       .fullscreenBackground = BackgroundFill("kvrasset://textures/ui/UniApp/graphic/Auth/GridBackground.jpg"),
       .includeStatusBar = true,
       .children = {{"Vignette", vignette},
                    {"Canvas", canvas},
                    {"TopButton", props.hasTopButton ? renderTopButton() : nothing}}});
}

}  // namespace app
