#include "avatar/classic/ClassicEditor.h"

#include "avatar/classic/BodyPages.h"
#include "avatar/classic/CategoryMenu.h"
#include "avatar/classic/CategoryTabs.h"
#include "avatar/classic/EmoteSlots.h"
#include "avatar/classic/EmoteWheel.h"
#include "avatar/classic/HatsColumn.h"
#include "avatar/classic/ThingsPage.h"
#include "avatar/classic/WarningBanner.h"
#include "avatar/classic/slices.h"
#include "avatar/frame/AvatarTypeSwitch.h"
#include "avatar/frame/MissingFigure.h"
#include "avatar/frame/TokkaBalance.h"
#include "avatar/pages/slices.h"
#include "avatar/pages/thunks.h"
#include "avatar/pages/warnings.h"
#include "common/account/slices.h"
#include "common/analytics/Analytics.h"
#include "common/configuration/Features.h"
#include "common/configuration/PolicyProvider.h"
#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/screen/ScreenShape.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/top_bar/TopBar.h"

namespace avatar {

using namespace vuxel;

namespace {

constexpr double MARGIN = 12, HEAD = CategoryMenu::HEIGHT, BUTTON = 40;

}  // namespace

void ClassicEditor::mapState(const kelta::State& store, Props& props) {
  props.place = openPlace(store, PageTable::Classic);
  props.isFullView = store[slices::AvatarPages].get(PageTable::Classic).isFullView;
  props.isMenuOpen = store[slices::ClassicMenus].areCategoriesOpen;
  props.hasWarning = warningOf(store) != nullptr;
  props.hasCatalogButton = flags::AvatarEditorNewCatalogEnabled(store[slices::LocalUserId]);
  props.screen = store[slices::ScreenSize];
  props.topBarHeight = store[slices::TopBar].topBarHeight;
}

void ClassicEditor::didUpdate(const Props& previous, const NoState&) {
  const bool hasTurned = orientationOf(props.screen) != orientationOf(previous.screen);
  if (props.isMenuOpen && (hasTurned || props.isFullView)) closeMenu();
}

bool ClassicEditor::isUpright() const { return orientationOf(props.screen) == DeviceOrientationMode::Portrait; }

double ClassicEditor::width() const { return isUpright() ? props.screen.x : props.screen.x / 2; }

Length2 ClassicEditor::half() const {
  return isUpright() ? Length2(WHOLE, HALF) : Length2(HALF, WHOLE - props.topBarHeight);
}

// Where the second half begins. It goes away for the full view.
Length2 ClassicEditor::middle(double away) const {
  const Length middle = (1 + away) / 2 * WHOLE;
  return isUpright() ? Length2(0, middle) : Length2(middle, props.topBarHeight);
}

void ClassicEditor::open(PagePlace place) const {
  dispatch(thunks::OpenCategory, service<Analytics>().EventStream, PageTable::Classic, place);
}

void ClassicEditor::openCatalog() const {
  if (flags::IsUniCatalogPageEnabled()) return dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::Catalog});
  const char* const title =
      flags::GetFFlagUniAppCatalogToShopText() ? "Feature.Avatar.Action.Shop" : "CommonUI.Features.Label.Catalog";
  dispatch(thunks::NavigateDown, webPage(StaticUrlPatterns::catalog(), title));
}

void ClassicEditor::closeMenu() const { dispatch(actions::SetCategoryMenuOpen{false}); }

Element ClassicEditor::render() {
  constexpr double BESIDE_MENU = CategoryMenu::FOLDED - CategoryMenu::END;
  const Category& open = categoryAt(PageTable::Classic, props.place);
  const auto select = [this](int number) { this->open({props.place.category, number}); };
  const Element tabs = open.type == PageType::Emotes
                           ? make<EmoteSlots>({})
                           : make<CategoryTabs>({.place = props.place, .width = width(), .onSelected = select});
  const auto& away = _away.to(props.isFullView ? 1 : 0);
  const Attributes place = {Position = away.map([this](double way) { return middle(way); }), Size = half()};
  const Element panel =
      Frame({place, BackgroundColor = theme().BackgroundDefault, Active = true},
            {{"Tabs", Frame({Position = {BESIDE_MENU, 0}, Size = {WHOLE - BESIDE_MENU, HEAD},
                             BackgroundColor = theme().BackgroundUIDefault},
                            {{"Strip" + std::to_string(props.place.category), tabs}})},
             {"Content", Frame({Position = {0, HEAD}, Size = {WHOLE, WHOLE - HEAD}, ClipsDescendants = true},
                               {{listKey(PageTable::Classic, props.place), renderContent()}})}});
  const auto shade = _dimmed.to(props.isMenuOpen ? 1 : 0).map([color = theme().Overlay](double now) {
    return 1 - (1 - color.transparency) * now;
  });
  const Element cover =
      ImageButton({Position = {0, props.topBarHeight}, Size = {WHOLE, WHOLE - props.topBarHeight},
                   BackgroundColor = theme().Overlay, BackgroundTransparency = shade, PressTint = false,
                   Active = props.isMenuOpen, Activated = [this] { closeMenu(); }});
  const auto openCategory = [this](int category) { this->open({category, 0}); };
  const bool showsBuyTokka =
      !flags::UniAppAEUseAppPolicyForShowingBuyTokkaOnTopBar() || policy().getAvatarEditorShowBuyTokkaOnTopBar();
  return Frame({Size = WHOLE},
               {{"Scene", renderScene()},
                {"Panel", panel},
                {"FullView", renderFullViewButton()},
                {"TopBar", make<widgets::TopBar>({.backButtonImage = policy().getAvatarHeaderIcon(),
                                                  .showBuyTokka = showsBuyTokka,
                                                  .showNotifications = true})},
                {"Cover", cover},
                {"Menu", Frame({place, Active = false},
                               {{"Categories", make<CategoryMenu>({.width = width(), .onSelected = openCategory})}})}});
}

Element ClassicEditor::renderContent() {
  switch (categoryAt(PageTable::Classic, props.place).type) {
    case PageType::BodyColors: return make<BodyColorsPage>({.width = width()});
    case PageType::BodyStyle: return make<ScalesPage>({});
    default: return make<ThingsPage>({.place = props.place, .width = width()});
  }
}

// What lies over the figure makes room for it in the full view.
Element ClassicEditor::renderScene() {
  constexpr double BELOW = 56, ASIDE = 150, UP = 80, WHEEL = 112, WARNING = 44;
  const Category& open = categoryAt(PageTable::Classic, props.place);
  const bool showsHats = open.assetType == AssetType::Hat, showsWheel = open.type == PageType::Emotes;
  const Length2 size = {half().x, isUpright() ? HALF - props.topBarHeight : half().y};
  const auto& away = _away.to(props.isFullView ? 1 : 0);
  const double above = props.hasWarning ? WARNING + MARGIN : 0;
  const Element hats = Frame({Position = {MARGIN, BELOW}, Size = {WHOLE, WHOLE - (BELOW + 8 + above)}},
                             {{"Column", make<HatsColumn>({.isTurned = !isUpright()})}});
  const Element wheel =
      make<EmoteWheel>({.attributes = {Size = {WHOLE, WHOLE - (BELOW + MARGIN + above)}, MaxSize = {WHEEL, WHEEL},
                                       AspectRatio = 1.0, At = {MARGIN, WHOLE - (MARGIN + above)}}});
  const Element type = Frame({Position = MARGIN}, {{"Switch", make<AvatarTypeSwitch>({})}});
  const Element warning =  // at the figure's feet, where neither the buttons nor the things lie
      Frame(
          {At = {MARGIN, WHOLE - MARGIN}, Size = {WHOLE - (3 * MARGIN + BUTTON), WARNING}, Visible = !props.isFullView},
          {{"Banner", make<WarningBanner>({})}});
  const Attributes ground = {BackgroundColor = theme().BackgroundDefault, Padding = {0, 32, 0, 0}};
  return Frame({Position = {0, props.topBarHeight}, Size = size},
               {{"Missing", make<MissingFigure>({.attributes = ground})},
                {"Left", Frame({Size = WHOLE, Position = away.map([](double way) { return Length2(-ASIDE * way, 0); })},
                               {{"Hats", showsHats ? hats : nothing}, {"Emotes", showsWheel ? wheel : nothing}})},
                {"Above", Frame({Size = WHOLE, Position = away.map([](double way) { return Length2(0, -UP * way); })},
                                {{"Corner", props.hasCatalogButton ? renderCatalogButton() : type},
                                 {"Balance", make<TokkaBalance>({.isBelowBar = true})}})},
                {"Warning", warning}});
}

Element ClassicEditor::renderCatalogButton() {
  const Element icon = ImageLabel({Size = 24, Image = "UniApp/icons/more_catalog", ImageColor = theme().IconEmphasis});
  const Element label = TextLabel({textLook(font().CaptionHeader, theme().TextEmphasis), FitContent = Axis::XY,
                                   Text = text("CommonUI.Features.Label.Catalog")});
  return ImageButton(
      {Position = {MARGIN, MARGIN}, Size = {0, 32}, FitContent = Axis::X, buttonFill(theme().BackgroundUIDefault),
       Layout = Arrange::List, FillDirection = Axis::X, VerticalAlignment = Align::Center, Gap = 6,
       Padding = {6, 0, 12, 0}, Activated = [this] { openCatalog(); }},
      {{"Icon", icon}, {"Label", label}});
}

Element ClassicEditor::renderFullViewButton() {
  const char* const icon = props.isFullView ? "AE/Icons/ic-zoom-out" : "AE/Icons/ic-zoom-in";
  const auto toggle = [this] {
    dispatch(thunks::ToggleFullView, service<Analytics>().EventStream, PageTable::Classic);
  };
  const auto place = [this](double away) {
    const Length2 edge = middle(away);
    return isUpright() ? Length2(WHOLE - MARGIN, edge.y - MARGIN) : Length2(edge.x - MARGIN, WHOLE - MARGIN);
  };
  return ImageButton({Size = BUTTON, AnchorPoint = {1, 1}, buttonFill(theme().BackgroundUIDefault), Activated = toggle,
                      Position = _away.to(props.isFullView ? 1 : 0).map(place)},
                     {{"Icon", ImageLabel({Size = 24, At = HALF, Image = icon, ImageColor = theme().IconEmphasis})}});
}

}  // namespace avatar
