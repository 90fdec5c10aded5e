#include "avatar/classic/ClassicEditor.h"

#include "avatar/classic/BodyPages.h"
#include "avatar/classic/EmoteSlots.h"
#include "avatar/classic/HatsColumn.h"
#include "avatar/classic/ThingsPage.h"
#include "avatar/frame/TokkaBalance.h"
#include "avatar/pages/reports.h"
#include "avatar/pages/slices.h"
#include "avatar/pages/thunks.h"
#include "avatar/pages/warnings.h"
#include "avatar/wardrobe/actions.h"
#include "common/analytics/Analytics.h"
#include "common/localization/LocalizationProvider.h"
#include "common/screen/ScreenShape.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/frames/TabStrip.h"
#include "widgets/top_bar/TopBar.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double CATEGORIES = 52, TABS = 36;

}  // namespace

void ClassicEditor::mapState(const kelta::State& store, Props& props) {
  props.place = openPlace(store, PageTable::Classic);
  props.avatar = store[slices::Avatar];
  props.isFullView = store[slices::AvatarPages].get(PageTable::Classic).isFullView;
  if (const char* const warning = warningOf(store)) props.warning = warning;
  props.screen = store[slices::ScreenSize];
  props.topBarHeight = store[slices::TopBar].topBarHeight;
}

void ClassicEditor::open(PagePlace place) const {
  dispatch(thunks::OpenCategory, service<Analytics>().EventStream, PageTable::Classic, place);
}

Element ClassicEditor::render() {
  const bool isUpright = orientationOf(props.screen) == DeviceOrientationMode::Portrait;
  const double width = isUpright ? props.screen.x : props.screen.x / 2;
  const Attributes place =
      isUpright ? Attributes{Position = {0, HALF}, Size = {WHOLE, HALF}}
                : Attributes{Position = {HALF, props.topBarHeight}, Size = {HALF, WHOLE - props.topBarHeight}};
  const Attributes scenePlace = {Position = {0, props.topBarHeight},
                                 Size = {isUpright ? WHOLE : HALF, (isUpright ? HALF : WHOLE) - props.topBarHeight}};
  const Category& open = categoryAt(PageTable::Classic, props.place);
  const bool showsHats = open.assetType == AssetType::Hat;
  constexpr double BELOW_SWITCH = 56;
  const Element hats = Frame({Position = {12, BELOW_SWITCH}, Size = {WHOLE, WHOLE - (BELOW_SWITCH + 8)}},
                             {{"Column", make<HatsColumn>({})}});
  const bool isEmotes = open.type == PageType::Emotes;
  const Element tabs = isEmotes ? make<EmoteSlots>({}) : renderTabs();
  const double head = CATEGORIES + (isEmotes ? EmoteSlots::HEIGHT : tabs ? TABS : 0);
  const Element panel =
      Frame({place, BackgroundColor = theme().BackgroundDefault, Active = true, Visible = !props.isFullView},
            {{"Categories", renderCategories()},
             {"Tabs", tabs ? Frame({Position = {0, CATEGORIES}, Size = {WHOLE, head - CATEGORIES}}, {{"Strip", tabs}})
                           : nothing},
             {"Content", Frame({Position = {0, head}, Size = {WHOLE, WHOLE - head}, ClipsDescendants = true},
                               {{listKey(PageTable::Classic, props.place), renderContent(width)}})}});
  return Frame({Size = WHOLE},
               {{"Panel", panel},
                {"TopBar", make<widgets::TopBar>({.showCatalogButton = true, .showBuyTokka = true})},
                {"Warning", props.warning.empty() ? nothing : renderWarning()},
                {"Type", props.avatar && !props.isFullView ? renderTypeSwitch() : nothing},
                {"Scene", props.isFullView ? nothing
                                           : Frame({scenePlace}, {{"Balance", make<TokkaBalance>({})},
                                                                  {"Hats", showsHats ? hats : nothing}})}});
}

Element ClassicEditor::renderCategories() {
  const std::vector<Category>& categories = categoriesOf(PageTable::Classic);
  Children buttons;
  for (int number = 1; number <= static_cast<int>(categories.size()); ++number) {
    const Category& category = categories[static_cast<std::size_t>(number) - 1];
    const bool isOpen = number == props.place.category;
    const Color& color = isOpen ? theme().TextEmphasis : theme().TextMuted;
    const Element icon = ImageLabel(
        {Size = 24, At = {HALF, 6}, Image = "AE/Icons/" + category.icon + (isOpen ? "-on" : ""), ImageColor = color});
    const Element label = TextLabel({fittingLook(font().Footer, color), Text = text(category.title),
                                     At = {HALF, WHOLE - 4}, Size = {WHOLE - 2, 16}, MinTextSize = 8});
    buttons.push_back(
        {std::to_string(number),
         ImageButton({Size = {(1.0 / static_cast<double>(categories.size())) * WHOLE, WHOLE}, PressTint = false,
                      Activated =
                          [this, number] {
                            open({number, 0});
                          }},
                     {{"Icon", icon}, {"Label", label}})});
  }
  return Row({Size = {WHOLE, CATEGORIES}, BackgroundColor = theme().BackgroundUIDefault}, std::move(buttons));
}

Element ClassicEditor::renderTabs() {
  const std::vector<Category>& tabs =
      categoriesOf(PageTable::Classic)[static_cast<std::size_t>(props.place.category) - 1].tabs;
  if (tabs.size() < 2) return nothing;
  std::vector<std::string> labels;
  for (const Category& tab : tabs) labels.push_back(text(tab.shortTitle.empty() ? tab.title : tab.shortTitle));
  return make<widgets::TabStrip>({.labels = std::move(labels),
                                  .selected = static_cast<std::size_t>(std::max(props.place.tab, 1)) - 1,
                                  .onSelected =
                                      [this](std::size_t tab) {
                                        open({props.place.category, static_cast<int>(tab) + 1});
                                      },
                                  .attributes = {Size = {WHOLE, TABS}}});
}

Element ClassicEditor::renderContent(double width) {
  switch (categoryAt(PageTable::Classic, props.place).type) {
    case PageType::BodyColors: return make<BodyColorsPage>({});
    case PageType::BodyStyle: return make<ScalesPage>({});
    default: return make<ThingsPage>({.place = props.place, .width = width});
  }
}

// Says which figure it is; a tap makes the other one.
Element ClassicEditor::renderTypeSwitch() {
  constexpr double WIDTH = 88, HEIGHT = 32;
  const bool isR15 = props.avatar->type == RigType::R15;
  const auto change = [this, isR15] {
    const RigType other = isR15 ? RigType::R6 : RigType::R15;
    reports::toggleAvatarType(service<kelta::Store>().state(), service<Analytics>().EventStream, other);
    dispatch(actions::SetAvatarType{other});
  };
  const auto half = [&](const char* label, bool isOn, Length left) {
    const Element mark = ImageLabel({Size = WHOLE - 4, At = HALF, buttonFill(theme().SystemPrimaryDefault)});
    const Element word =
        TextLabel({textLook(font().CaptionHeader, isOn ? theme().SystemPrimaryContent : theme().TextDefault),
                   Text = text(label), Size = WHOLE});
    return Frame({Position = {left, 0}, Size = {HALF, WHOLE}}, {{"Mark", isOn ? mark : nothing}, {"Word", word}});
  };
  return ImageButton(
      {Position = {12, props.topBarHeight + 12}, Size = {WIDTH, HEIGHT}, buttonFill(theme().BackgroundUIDefault),
       Activated = change},
      {{"R6", half("Feature.Avatar.Label.R6", !isR15, 0)}, {"R15", half("Feature.Avatar.Label.R15", isR15, HALF)}});
}

// At the figure's feet, where neither the buttons nor the things lie.
Element ClassicEditor::renderWarning() const {
  constexpr double MARGIN = 8;
  const bool isUpright = orientationOf(props.screen) == DeviceOrientationMode::Portrait;
  const Element words = TextLabel({textLook(font().CaptionBody, theme().TextEmphasis), Text = text(props.warning),
                                   TextWrap = true, Size = {WHOLE, 0}, FitContent = Axis::Y, Padding = {12, 8}});
  return ImageLabel({buttonFill(theme().BackgroundDefault), AnchorPoint = {0, 1},
                     Position = {MARGIN, (isUpright ? HALF : WHOLE) - MARGIN},
                     Size = {(isUpright ? WHOLE : HALF) - 2 * MARGIN, 0}, FitContent = Axis::Y},
                    {{"Words", words}});
}

}  // namespace avatar
