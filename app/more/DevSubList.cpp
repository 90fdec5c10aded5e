#include "app/more/DevSubList.h"

#include <algorithm>

#include "base/Text.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/FixedColors.h"
#include "common/time/DateTime.h"
#include "widgets/frames/Line.h"
#include "widgets/menus/AnchoredMenu.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double MAX_WIDTH = 375;

bool isActive(const DevSub& devSub) { return devSub.status == toText(DevSubStatus::Active); }
bool isOnSale(const DevSub& devSub) { return devSub.planStatus == toText(DevSubPlanStatus::Open); }
bool isEnding(const DevSub& devSub) { return !devSub.isAutoRenewing || !isOnSale(devSub); }

Element line(const Attributes& look, std::string shown, double height) {
  return TextLabel(
      {look, Text = std::move(shown), Size = {WHOLE, height}, TextXAlignment = Align::Start, TextEllipsis = true});
}

Element renderDate(const DevSub& devSub) {
  constexpr double HEIGHT = 17;
  const auto date = DateTime::fromIsoDate(devSub.expirationDate);
  if (!date) return nothing;
  const TextArguments when = {{"date", date->Format("M/D/YYYY")}};
  if (devSub.isAutoRenewing) {
    return line(textLook(font().CaptionBody, theme().TextDefault), text("Feature.DevSubs.Label.RenewalDate", when),
                HEIGHT);
  }
  const char* const key =
      isOnSale(devSub) ? "Feature.DevSubs.Label.ExpirationDate" : "Feature.DevSubs.Label.DiscontinueDate";
  return line(textLook(font().CaptionHeader, theme().TextEmphasis), text(key, when), HEIGHT);
}

Element renderPrice(double price) {
  constexpr double SIGN = 17, GAP = 4;
  return Frame({Size = {WHOLE, SIGN}},
               {{"Sign", ImageLabel({Size = SIGN, Image = "UniApp/icons/tokka-hex", ImageColor = theme().TextDefault})},
                {"Amount", TextLabel({textLook(font().CaptionBody, theme().TextDefault), Text = numberText(price),
                                      Position = {SIGN + GAP, 0}, Size = {WHOLE - (SIGN + GAP), WHOLE},
                                      TextXAlignment = Align::Start, TextEllipsis = true})}});
}

Element renderDevSub(const DevSub& devSub, bool hasFullDivider,
                     const Callback<void(const DevSub&, Rect)>& onDevSubActivated) {
  constexpr double HEIGHT = 104, TOP = 15, LEFT = 24, RIGHT = 25, ROOM_FOR_MORE = 51;
  constexpr double ICON = 26, TOUCH = 44, ICON_MIDDLE = TOP + 18 + ICON / 2;
  const double dividerStart = hasFullDivider ? 0 : LEFT;
  const Element divider = widgets::Line({Position = {dividerStart, 0}, Size = {WHOLE - dividerStart, 1}});
  const Element facts = Column({Position = {LEFT, TOP}, Size = {WHOLE - (LEFT + RIGHT + ROOM_FOR_MORE), 0}, Gap = 4},
                               {{"Name", line(textLook(font().Header2, theme().TextDefault), devSub.name, 22)},
                                {"Price", renderPrice(devSub.price)},
                                {"Date", renderDate(devSub)}});
  const auto activate = [devSub, onDevSubActivated](const Object& button, const Input&) {
    onDevSubActivated(devSub, widgets::anchorAt(button));
  };
  const Element more = ImageButton(
      {Size = TOUCH, Position = {WHOLE - (RIGHT + (ICON + TOUCH) / 2), ICON_MIDDLE - TOUCH / 2}, Activated = activate},
      {{"Icon",
        ImageLabel({Size = ICON, At = HALF, Image = "UniApp/icons/navbar_more", ImageColor = theme().IconDefault})}});
  return Frame(
      {Size = {WHOLE, HEIGHT}, MaxSize = {MAX_WIDTH, HEIGHT}},
      {{"Divider", divider}, {"Facts", facts}, {"More", isActive(devSub) && isOnSale(devSub) ? more : nothing}});
}

Element renderTitle(const DevSubGame& game) {
  constexpr double ICON = 44, MARGIN = 20, GAP = 10;
  return Frame(
      {Size = {WHOLE, 70}, MaxSize = {MAX_WIDTH, 70}, Padding = {MARGIN, 0}},
      {{"Icon", DevSubGameIcon(game.icon, {At = {0, HALF}})},
       {"Name", TextLabel({fittingLook(font().Title, theme().TextDefault), Text = game.name,
                           MinTextSize = font().BaseSize * font().Header2.RelativeSize,
                           Size = {WHOLE - (ICON + GAP), 40}, At = {WHOLE, HALF}, TextXAlignment = Align::Start})}});
}

Element renderHeader(const char* key) {
  return TextLabel({textLook(font().Header2, theme().TextDefault), Text = text(key), Size = {WHOLE, 32},
                    MaxSize = {MAX_WIDTH, 32}, Padding = {22, 5, 0, 5}, TextXAlignment = Align::Start,
                    TextEllipsis = true});
}

}  // namespace

Element DevSubGameIcon(const std::string& icon, const Attributes& attributes) {
  const Color behind = icon.empty() ? Constants::Color::GRAY3 : Color(Color(), 1);
  return ImageLabel({Size = 44, Image = icon, BackgroundColor = behind, attributes});
}

Element DevSubList(const DevSubGame& game, const Callback<void(const DevSub&, Rect)>& onDevSubActivated) {
  std::vector<DevSub> sorted = game.devSubs;
  const auto old = std::stable_partition(sorted.begin(), sorted.end(), isActive);
  const auto renewing = std::stable_partition(sorted.begin(), old, isEnding);
  std::stable_sort(sorted.begin(), renewing,
                   [](const DevSub& a, const DevSub& b) { return lowered(a.name) < lowered(b.name); });

  const bool hasHeaders = old != sorted.begin() && old != sorted.end();
  Children rows = {{"Game", renderTitle(game)}};
  for (auto devSub = sorted.begin(); devSub != sorted.end(); ++devSub) {
    const bool isFirst = hasHeaders && (devSub == sorted.begin() || devSub == old);
    if (isFirst) {
      const char* const name = devSub == old ? "InactiveSubscriptions" : "ActiveSubscriptions";
      rows.push_back({name, renderHeader(devSub == old ? "Feature.DevSubs.Label.InactiveSubscriptions"
                                                       : "Feature.DevSubs.Label.ActiveSubscriptions")});
    }
    rows.push_back({devSub->id, renderDevSub(*devSub, isFirst, onDevSubActivated)});
  }
  return Column({HorizontalAlignment = Align::Center}, std::move(rows));
}

}  // namespace app
