/*
 * Divides the page between the scene, where the figure is seen, and the panel with the list. The
 * store says which of them has the room; sceneLength and buttonBottom turn that into two lengths,
 * and the motors carry these into the bindings _scene and _button. Positions and sizes are mapped
 * from the bindings, so that scene, panel and top bar move together from one number. A press on a
 * button goes the other way: it dispatches a thunk, and the page that comes back from the store
 * sets new goals in didUpdate.
 */
#include "avatar/frame/AvatarExperienceView.h"

#include <algorithm>

#include "avatar/frame/MissingFigure.h"
#include "avatar/frame/NavigationFrame.h"
#include "avatar/frame/TokkaBalance.h"
#include "avatar/pages/thunks.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Flags.h"
#include "common/screen/BarSizes.h"
#include "common/screen/ScreenShape.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/DropShadow.h"

namespace avatar {

using namespace vuxel;

namespace {

// SHADOW is the side of the image around a raised button; it leaves (58 - 44) / 2 = 7 on each side
// of BUTTON.
constexpr double SCENE_SHARE = 0.4, MARGIN = 12, BUTTON = 44, SHADOW = 58;

// Decides between two sets of buttons that must not appear together: with the flag the single one
// of renderFullViewButton, without it the one in the scene and ExpandButton.
bool isOneButton() { return flags::GetFFlagAvatarEditorTweenMinimizeButton(); }

Element minimizeIcon(const Attributes& attributes) {
  return ImageLabel({Size = 36, Image = "UniApp/icons/minimize", ImageColor = theme().IconEmphasis, attributes});
}

// A button that stands out from the list below it.
Element raisedExpandButton(const Callback<void()>& onActivated) {
  const Element icon =
      ImageLabel({Size = 24, At = HALF, Rotation = 180, Image = "AE/Icons/expand", ImageColor = theme().IconEmphasis});
  return ImageLabel({widgets::dropShadow(), Size = SHADOW, At = WHOLE},
                    {{"Button", ImageButton({Size = BUTTON, At = HALF, buttonFill(theme().BackgroundContrast),
                                             Activated = [onActivated] { onActivated(); }},
                                            {{"Icon", icon}})}});
}

}  // namespace

void AvatarExperienceView::mapState(const kelta::State& store, Props& props) {
  props.page = store[slices::AvatarPages].get(props.table);
  props.screen = store[slices::ScreenSize];
  props.inset = store[slices::GlobalGuiInset];
  props.bottomInset = store[slices::GlobalContextMenuInset].bottom;
  // Without a bar of its own the page counts its height as 0, whatever the store holds.
  props.topBarHeight = props.topBar ? store[slices::TopBar].topBarHeight : 0;
}

// The part left beside the scene on a turned screen: 600 of 1000. It is reckoned from the screen
// as given, with no insets taken off.
double AvatarExperienceView::widthOfList(Vector2 screen, bool isDisabled) {
  const bool isWhole = isDisabled || orientationOf(screen) == DeviceOrientationMode::Portrait;
  return isWhole ? screen.x : (1 - SCENE_SHARE) * screen.x;
}

bool AvatarExperienceView::isUpright() const { return orientationOf(props.screen) == DeviceOrientationMode::Portrait; }

Vector2 AvatarExperienceView::pageSize() const {
  const engine::Insets& inset = props.inset;
  return {props.screen.x - inset.left - inset.right, props.screen.y - inset.top - inset.bottom};
}

double AvatarExperienceView::sceneLength() const {
  if (props.isDisabled) return 0;
  // A turned screen knows only two lengths, the whole width or 0.4 of it; isListOnly has no effect
  // there.
  if (!isUpright()) return props.page.isFullView ? pageSize().x : SCENE_SHARE * pageSize().x;
  if (props.page.isListOnly) return 0;
  if (props.page.isFullView) return pageSize().y - props.topBarHeight;
  // The same with and without the app's bar, so that the list begins at one height on all these pages.
  return SCENE_SHARE * (props.screen.y - props.inset.top - Constants::BOTTOM_BAR_SIZE - props.bottomInset);
}

double AvatarExperienceView::buttonBottom() const {
  if (!isUpright()) return pageSize().y - SHADOW;
  if (!props.page.isListOnly) return sceneLength();
  const Category& category = categoryAt(props.table, {props.page.category, 0});
  // The raised button is as high as SHADOW and sits at the bottom of its frame, so this puts it
  // right below the category bar, or below two rows if the open category has tabs.
  return SHADOW + CategoryBar::HEIGHT * (props.hasTabs && !category.tabs.empty() ? 2 : 1);
}

void AvatarExperienceView::init() {
  // Jumps, so that the page appears in its final layout and does not slide in.
  _sceneWay.jump(sceneLength());
  _buttonWay.jump(buttonBottom());
}

void AvatarExperienceView::didUpdate(const Props& previous, const NoState&) {
  // A disabled page or a new screen size takes its layout at once; other changes, such as a switch
  // of view, slide.
  if (props.isDisabled || props.screen != previous.screen) return init();
  _sceneWay.setGoal(sceneLength());
  // A damping ratio below 1 lets the button overshoot its place slightly when the list takes all
  // the room.
  _buttonWay.setGoal(buttonBottom(),
                     props.page.isListOnly ? vello::Spring{.frequency = 4.25, .dampingRatio = 0.6} : vello::Spring{});
}

void AvatarExperienceView::changeView() const {
  // Full view is left by its own thunk; from the other two states ToggleListOnly is sent, so one
  // handler serves both the minimize and the expand button.
  const auto change = props.page.isFullView ? thunks::ToggleFullView : thunks::ToggleListOnly;
  dispatch(change, service<Analytics>().EventStream, props.table);
}

Element AvatarExperienceView::renderScene() {
  // With the single button the balance goes as soon as the list takes over; otherwise it stays in
  // the area while that slides shut.
  const bool hasBalance = !props.page.isFullView && !(isOneButton() && props.page.isListOnly);
  const bool hasButton = !isOneButton() && (isUpright() || props.page.isFullView);
  const Element minimize =
      ImageButton({Size = 36, At = WHOLE - MARGIN, Activated = [this] { changeView(); }}, {{"Icon", minimizeIcon({})}});
  const double top = isUpright() ? props.topBarHeight : 0;
  const auto size = [isUpright = isUpright()](double length) {
    return isUpright ? Length2(WHOLE, length) : Length2(length, WHOLE);
  };
  // Anchored at its upper right corner, the area grows to the left on a turned screen and
  // downwards on an upright one. It is hidden at a length of 1 or less, so that its children do
  // not show once it is closed.
  return Frame({Size = WHOLE, Padding = {0, top, 0, 0}},
               {{"Area", Frame({AnchorPoint = Vector2(1, 0), Position = {WHOLE, 0}, Size = _scene.map(size),
                                Visible = _scene.map([](double length) { return length > 1; })},
                               {{"Missing", make<MissingFigure>({})},
                                {"Balance", hasBalance ? make<TokkaBalance>({}) : nothing},
                                {"Minimize", hasButton ? minimize : nothing}})}});
}

// One for both ways, which moves between the figure's corner and the list's.
Element AvatarExperienceView::renderFullViewButton() {
  if (!isOneButton() || props.isDisabled || !(isUpright() || props.page.isFullView)) return nothing;
  const auto change = [this] { changeView(); };
  // The inset of 7 equals the rim around the raised button, so the two stand at the same spot in
  // the frame and can replace each other.
  const Element minimize = ImageButton({Size = BUTTON, At = WHOLE - (SHADOW - BUTTON) / 2, Activated = change},
                                       {{"Icon", minimizeIcon({At = HALF})}});
  return Frame(
      {Position = {0, props.topBarHeight}, Size = _button.map([](double bottom) { return Length2(WHOLE, bottom); })},
      {{"Place", props.page.isListOnly ? raisedExpandButton(change) : minimize}});
}

Element AvatarExperienceView::render() {
  const Vector2 page = pageSize();
  const double bar = props.topBarHeight;
  const bool isUpright = this->isUpright();
  // The width does not change while the scene grows; the panel is pushed out instead of being
  // squeezed.
  const double width = props.isDisabled || isUpright ? page.x : (1 - SCENE_SHARE) * page.x;
  // On a turned page 1000 wide the list takes 600: a scene of 400 gives 0, and one of 1000 gives
  // -600, which is wholly off the left edge. The minimum keeps the panel from leaving that edge
  // when the scene is shorter than 400.
  const auto beside = [=](double scene) { return Length2(isUpright ? 0 : std::min(page.x - scene - width, 0.0), 0); };
  const auto place = [=](double scene) { return Length2(beside(scene).x, bar + (isUpright ? scene : 0)); };
  // On an upright page in full view the scene and the bar add up to the page's height, which
  // leaves the panel none.
  const auto size = [=](double scene) { return Length2(width, WHOLE - (bar + (isUpright ? scene : 0))); };
  return Frame({Size = WHOLE},
               {{"Scene", renderScene()},
                {"Panel", Frame({Position = _scene.map(place), Size = _scene.map(size), Active = true,
                                 BackgroundColor = theme().BackgroundDefault, ClipsDescendants = true},
                                {{"List", props.list}})},
                {"FullView", renderFullViewButton()},
                {"TopBar", Frame({Position = _scene.map(beside), Size = {width, WHOLE}}, {{"Bar", props.topBar}})},
                // Without the app's bar the page ends above the device's own.
                {"Below", Frame({Position = {0, WHOLE}, Size = {WHOLE, props.inset.bottom},
                                 BackgroundColor = theme().BackgroundDefault})}});
}

void ExpandButton::mapState(const kelta::State& store, Props& props) {
  // Upright only, since a turned screen keeps its scene beside the list even when isListOnly is
  // set.
  props.isShown = store[slices::AvatarPages].get(props.table).isListOnly && !isOneButton() &&
                  orientationOf(store[slices::ScreenSize]) == DeviceOrientationMode::Portrait;
}

Element ExpandButton::render() {
  if (!props.isShown) return nothing;
  const auto expand = [this] { dispatch(thunks::ToggleListOnly, service<Analytics>().EventStream, props.table); };
  return Frame({Size = SHADOW, At = {WHOLE, 0}}, {{"Place", raisedExpandButton(expand)}});
}

}  // namespace avatar
