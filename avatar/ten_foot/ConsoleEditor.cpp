#include "avatar/ten_foot/ConsoleEditor.h"

#include "avatar/classic/BodyPages.h"
#include "avatar/classic/EmoteWheel.h"
#include "avatar/classic/look.h"
#include "avatar/frame/MissingFigure.h"
#include "avatar/pages/reports.h"
#include "avatar/pages/thunks.h"
#include "avatar/pages/warnings.h"
#include "avatar/stage/AvatarStage.h"
#include "avatar/ten_foot/ConsoleThings.h"
#include "avatar/ten_foot/sounds.h"
#include "avatar/wardrobe/actions.h"
#include "common/analytics/Analytics.h"
#include "common/events/NotificationType.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/AppPage.h"
#include "common/session/Session.h"
#include "common/style/StylePalette.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/gamepad/Section.h"
#include "packages/gamepad/SelectionList.h"

namespace avatar {

using namespace vuxel;

namespace {

using Level = ClassicMenus::Level;

constexpr Color DARK = rgb(25, 25, 25), WHITE = rgb(255, 255, 255);
constexpr double LEFT = 100, TOP = 270, WIDTH = 360, HEIGHT = 80, STEP = 100;  // of categories and tabs
constexpr double FAINT = 0.5;
constexpr vello::Spring GLIDE{5.3};

bool hasControls(PageType type) { return type == PageType::BodyColors || type == PageType::BodyStyle; }

std::string picture(const std::string& name) { return "kvrasset://textures/ui/Shell/AvatarEditor/" + name; }

Attributes words(const Color& color) {
  constexpr int SIZE = 36, LEAST = 24;
  return {Font = FontFace(), TextSize = SIZE,     TextColor = color,  TextXAlignment = Align::Start,
          FitText = true,    MinTextSize = LEAST, MaxTextSize = SIZE, TextEllipsis = true};
}

Attributes columnButton(bool isOpen) {
  return {Image = picture(isOpen ? "button/btn-category-selected.png" : "button/btn-category.png"),
          SliceCenter = Rect(8, 8, 9, 9), PressTint = false, selectable(Mark::Button)};
}

Element hint(const char* button, const std::string& what, const Attributes& place, bool isAlone = false) {
  constexpr double HIGH = 83;
  const double widest = isAlone ? 600 : 245;  // two of them have room between the tabs and the page
  const Element icon =
      ImageLabel({Image = std::string("kvrasset://textures/ui/Shell/ButtonIcons/") + button, Size = HIGH});
  const Element ground =
      ImageLabel({Image = picture("button/btn-category.png"), SliceCenter = Rect(8, 8, 9, 9), Size = WHOLE});
  const Element label = TextLabel({Font = FontFace(), TextSize = 32, TextColor = WHITE, Text = what, Size = {0, WHOLE},
                                   FitText = true, MinTextSize = 24, MaxTextSize = 32, MaxSize = {widest, HIGH},
                                   FitContent = Axis::X, Padding = {14, 0, 24, 0}});
  return Frame({Size = {0, HIGH}, FitContent = Axis::X, place},
               {{"Ground", ground},
                {"Words", Row({Size = {0, WHOLE}, FitContent = Axis::X}, {{"Button", icon}, {"Text", label}})}});
}

// The pages of the touch editor, for eyes three metres away.
uikivo::Style televisionStyle() {
  constexpr double LARGER = 2;
  uikivo::FontTable fonts = *Gotham;
  fonts.BaseSize *= LARGER;
  return {share(fonts), DarkTheme};
}

}  // namespace

ConsoleEditor::ConsoleEditor() : _style(televisionStyle()), _folded(GLIDE), _aside(GLIDE) {}

void ConsoleEditor::mapState(const kelta::State& store, Props& props) {
  props.shot = shotOf(store, PageTable::Classic);
  props.place = openPlace(store, PageTable::Classic);
  props.level = store[slices::ClassicMenus].level;
  if (const Shared<avatar::Avatar> avatar = store[slices::Avatar]) props.figure = *avatar->type;
  if (const char* const warning = warningOf(store)) props.warning = warning;
}

void ConsoleEditor::open(PagePlace place) const {
  dispatch(actions::OpenCategory{PageTable::Classic, place.category, place.tab});
}

void ConsoleEditor::enterPage() {
  const PageType type = categoryAt(PageTable::Classic, props.place).type;
  const Things things = Things::of(service<kelta::Store>().state(), props.place);
  if (things.isMissing() && !hasControls(type)) return run(thunks::FetchThings(service<Session>(), props.place));
  setState([](ConsoleEditorState& now) { ++now.visits; });
  if (things.items.empty() && !hasControls(type)) return;
  play("OverlayOpen");
  dispatch(actions::SetGamepadLevel{Level::Things});
}

void ConsoleEditor::goBack() const {
  if (props.shot.isFullView) return toggleFullView();
  if (props.level == Level::Categories) return props.onClose();
  play("PopUp");
  dispatch(actions::SetGamepadLevel{props.level == Level::Things ? Level::Tabs : Level::Categories});
}

void ConsoleEditor::press(const Input& input) const {
  if (input.kind != InputKind::GamepadButton || input.state != InputState::Begin) return;
  if (input.key == KeyCode::ButtonR3) toggleFullView();
  if (input.key == KeyCode::ButtonSelect && !props.shot.isFullView) changeFigure();
}

void ConsoleEditor::changeFigure() const {
  if (!props.figure) return;
  play("ButtonPress");
  const RigType other = props.figure == RigType::R15 ? RigType::R6 : RigType::R15;
  reports::toggleAvatarType(service<kelta::Store>().state(), service<Analytics>().EventStream, other);
  dispatch(actions::SetAvatarType{other});
}

void ConsoleEditor::toggleFullView() const {
  play("ScreenChange");
  dispatch(thunks::ToggleFullView, service<Analytics>().EventStream, PageTable::Classic);
}

Element ConsoleEditor::render() {
  constexpr double MENUS_AWAY = 580, PAGE_AWAY = 650;
  const bool isFullView = props.shot.isFullView, isEmotes = std::holds_alternative<EmoteSlot>(props.shot.activity);
  const auto& aside = _aside.to(isFullView ? 1 : 0);
  const Element stage = make<AvatarStage>(
      {.shot = props.isShown ? std::optional(props.shot) : std::nullopt, .isTenFoot = true, .onShown = [] {
         broadcast(NotificationType::APP_READY, std::string(toText(AppPage::AvatarEditor)));
         engine::current().host().native.actionEnabled("AvatarEditorPageLoaded");
       }});
  const Element menus =
      Frame({Size = WHOLE, Position = aside.map([](double way) { return Length2(-MENUS_AWAY * way, 0); })},
            {{"Categories", renderCategories()}, {"Tabs", renderTabs()}});
  const std::string visit = listKey(PageTable::Classic, props.place) + "/" + std::to_string(state.visits);
  const Element page =
      Frame({Size = WHOLE, Position = aside.map([](double way) { return Length2(PAGE_AWAY * way, 0); })},
            {{"Page", uikivo::StyleProvider(_style, {{visit, renderPage()}})}});
  const Element wheel = make<EmoteWheel>({.attributes = {Position = {592, 640}, Size = 240}});
  const Element missing =
      Frame({Position = {680, 300}, Size = {560, 400}}, {{"Message", make<MissingFigure>({.hasRetry = false})}});
  return make<gamepad::Section>(
      {.isFocused = props.isFocused,
       .keys = {{KeyCode::ButtonB, [this] { goBack(); }}},
       .onInput = [this](const Input& input) { press(input); },
       .isModal = true,
       .attributes = {Visible = props.isShown},
       .children = {
           {"Stage", stage},
           {"Shade", ImageLabel({Image = picture("graphic/gr-background overlay merge.png"), Size = WHOLE,
                                 Visible = !isFullView})},
           {"Missing", uikivo::StyleProvider(_style, {{"Figure", missing}})},
           {"Menus", menus},
           {"Page", page},
           {"Hints", renderHints()},
           {"Warning", props.warning.empty() || isFullView ? nothing : renderWarning()},
           {"Emotes", isEmotes && !isFullView ? uikivo::StyleProvider(_style, {{"Wheel", wheel}}) : nothing}}});
}

// They fold to their pictures while the gamepad is farther to the right.
Element ConsoleEditor::renderCategories() {
  constexpr double ICON = 32, ICON_LEFT = 24;
  const std::vector<Category>& categories = categoriesOf(PageTable::Classic);
  const auto& folded = _folded.to(props.level == Level::Categories ? 0 : 1);
  Children buttons;
  for (int number = 1; number <= static_cast<int>(categories.size()); ++number) {
    const Category& category = categories[static_cast<std::size_t>(number) - 1];
    const bool isOpen = number == props.place.category, isFaint = !isOpen && props.level != Level::Categories;
    const Element icon = ImageLabel(
        {Image = picture("icon/ic-" + category.consoleIcon + (isOpen ? "-blk.png" : "-wht.png")), Size = ICON,
         Position = {ICON_LEFT, HALF}, AnchorPoint = {0, 0.5}, ImageTransparency = isFaint ? FAINT : 0});
    const Element title =
        TextLabel({words(isOpen ? DARK : WHITE), Text = text(category.title), Position = {HEIGHT, 0},
                   Size = {WIDTH - HEIGHT - 16, WHOLE}, TextTransparency = folded.map([](double now) { return now; })});
    const auto select = [this, number] {
      if (number != props.place.category) open({number, 0});
    };
    const auto enter = [this] {
      play("OverlayOpen");
      dispatch(actions::SetGamepadLevel{Level::Tabs});
    };
    buttons.push_back(
        {std::to_string(number),
         ImageButton({columnButton(isOpen), Position = {0, STEP * (number - 1)},
                      Size = folded.map([](double now) { return Length2(WIDTH - (WIDTH - HEIGHT) * now, HEIGHT); }),
                      Ref = isOpen ? _category : ObjectRef(), GainedSelection = select, Activated = enter},
                     {{"Icon", icon}, {"Title", title}})});
  }
  return make<gamepad::Section>({.isFocused = isAt(Level::Categories),
                                 .start = _category,
                                 .attributes = {Position = {LEFT, TOP}, Size = {WIDTH, WHOLE - TOP}},
                                 .children = std::move(buttons)});
}

Element ConsoleEditor::renderTabs() {
  constexpr double EDGE = 10, ABOVE = 110, BELOW = 190, BOTTOM = 30;  // six of them have their fixed places
  const Category& category = categoryAt(PageTable::Classic, {props.place.category, 0});
  const bool isEmotes = category.type == PageType::Emotes;
  const auto tab = [this, &category, isEmotes](int index) {
    const bool isOpen = index + 1 == props.place.tab;
    const std::string title =
        isEmotes ? std::to_string(index + 1) : text(category.tabs[static_cast<std::size_t>(index)].title);
    const Element label =
        TextLabel({words(isOpen ? DARK : WHITE), Text = title, Position = {20, 0}, Size = {WHOLE - 40, WHOLE},
                   TextTransparency = !isOpen && props.level == Level::Things ? FAINT : 0});
    return Child{
        std::to_string(index + 1),
        ImageButton({columnButton(isOpen), Size = WHOLE, Activated = [this] { enterPage(); }}, {{"Title", label}})};
  };
  const Element list =
      make<gamepad::SelectionList>({.count = isEmotes ? EMOTE_SLOTS : static_cast<int>(category.tabs.size()),
                                    .item = tab,
                                    .cell = {WIDTH, HEIGHT},
                                    .gap = {0, STEP - HEIGHT},
                                    .padding = {EDGE, ABOVE},
                                    .across = 1,
                                    .margins = {ABOVE, BELOW},
                                    .start = props.place.tab - 1,
                                    .selected = _tab,
                                    .onSelect = [this](int index) {
                                      open({props.place.category, index + 1});
                                    }});
  return make<gamepad::Section>({.isFocused = isAt(Level::Tabs),
                                 .start = _tab,
                                 .forgets = true,
                                 .attributes = {Position = {LEFT + HEIGHT + 40 - EDGE, TOP - ABOVE},
                                                Size = {WIDTH + 2 * EDGE, WHOLE - (TOP - ABOVE + BOTTOM)},
                                                Visible = props.level != Level::Categories},
                                 .children = {{std::to_string(props.place.category), list}}});
}

Element ConsoleEditor::renderPage() {
  constexpr double CONTROLS = 728;  // high
  const PageType type = categoryAt(PageTable::Classic, props.place).type;
  const Element ground = ImageLabel(
      {Image = picture("button/btn-category.png"), SliceCenter = Rect(8, 8, 9, 9), Size = {WHOLE, CONTROLS}});
  const Element content = type == PageType::BodyColors  ? make<BodyColorsPage>({})
                          : type == PageType::BodyStyle ? make<ScalesPage>({})
                                                        : make<ConsoleThings>({.place = props.place});
  return make<gamepad::Section>({.isFocused = isAt(Level::Things),
                                 .attributes = {Position = {1260, TOP - 10}, Size = {560, WHOLE - (TOP + 30)}},
                                 .children = {{"Ground", hasControls(type) ? ground : nothing}, {"Content", content}}});
}

Element ConsoleEditor::renderHints() {
  constexpr double BOTTOM = 60, SUNK = 160, BETWEEN = 926, BESIDE = 8, MIDDLE = 960;
  const bool isR6 = props.figure == RigType::R6, isFullView = props.shot.isFullView;
  const auto& aside = _aside.to(isFullView ? 1 : 0);
  const Attributes left = {AnchorPoint = {1, 1}, Position = aside.map([](double way) {
                             return Length2(BETWEEN - BESIDE, WHOLE - BOTTOM + SUNK * way);
                           })};
  const Attributes right = {AnchorPoint = aside.map([](double way) {
                              return Vector2{way / 2, 1};
                            }),
                            Position = aside.map([](double way) {
                              return Length2(BETWEEN + BESIDE + (MIDDLE - BETWEEN - BESIDE) * way, WHOLE - BOTTOM);
                            })};
  const std::string figure = text(isR6 ? "Feature.Avatar.Label.SwitchToR15" : "Feature.Avatar.Label.SwitchToR6");
  const std::string view = text(isFullView ? "Feature.Avatar.Label.ReturnToEdit" : "Feature.Avatar.Label.FullView");
  return Frame({Size = WHOLE}, {{"Figure", props.figure ? hint("SelectButtonDark.png", figure, left) : nothing},
                                {"View", hint("R3ButtonDark.png", view, right, isFullView)}});
}

Element ConsoleEditor::renderWarning() const {
  constexpr double MARGIN = 24;
  return ImageLabel(
      {Image = picture("graphic/gr-tooltips.png"), SliceCenter = Rect(8, 8, 9, 9), AnchorPoint = {0, 1},
       Position = {680, WHOLE - 171}, Size = {580, 36 + 2 * MARGIN}},
      {{"Text", TextLabel({words(DARK), TextXAlignment = Align::Center, Text = text(props.warning), Size = WHOLE,
                           Padding = {MARGIN, 0}})},
       {"Tip", ImageLabel({Image = picture("graphic/gr-tip.png"), Position = {26, WHOLE}, Size = {32, 16}})}});
}

}  // namespace avatar
