#include "app/sign_up/BirthdayPicker.h"

#include "app/sign_up/DateHelper.h"
#include "app/sign_up/ScrollingPicker.h"
#include "common/localization/Localization.h"
#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"

namespace app {

using namespace vuxel;

namespace {

constexpr int MAX_AGE = 100;
constexpr double ENTRY = 50, HEIGHT = 200;

Element entry(const std::string& shown, bool isChosen, bool isPossible) {
  const auto& fonts = font();
  const Attributes look = isChosen      ? textLook(fonts.Header1, theme().TextEmphasis)
                          : !isPossible ? textLook(fonts.Body, theme().TextMuted)
                                        : textLook(fonts.Body, theme().TextDefault);
  return TextLabel({look, Text = shown, Size = WHOLE});
}

}  // namespace

Birthday firstBirthday() { return {1, 1, DateHelper::today().Year - 1}; }

Element BirthdayPicker::render() {
  const Birthday& chosen = props.birthday;
  const int firstYear = DateHelper::today().Year - MAX_AGE;
  const int lastDay = DateHelper::getLastDayOfTheMonthInYear(chosen.Month, chosen.Year);
  const std::string dayAffix = text("CommonUI.Controls.Birthdaypicker.Label.DayAffix"),
                    yearAffix = text("CommonUI.Controls.Birthdaypicker.Label.YearAffix");
  const auto wheel = [&](double share, int count, int now, auto name, auto change) {
    return make<ScrollingPicker>({.count = static_cast<std::size_t>(count),
                                  .entrySize = ENTRY,
                                  .renderEntry = [=](std::size_t i) { return name(static_cast<int>(i)); },
                                  .target = static_cast<double>(now),
                                  .onSelected =
                                      [=, this](std::size_t i) {
                                        change(static_cast<int>(i));
                                        props.onChanged(DateHelper::nearestValid(_wanted));
                                      },
                                  .attributes = {Size = {share * WHOLE, HEIGHT}}});
  };
  const auto wheelOf = [&](TimeUnit unit) {
    switch (unit) {
      case TimeUnit::Months:
        return wheel(
            0.45, 12, chosen.Month - 1,
            [=](int i) { return entry(text(DateHelper::monthKey(i + 1)), i + 1 == chosen.Month, true); },
            [this](int i) { _wanted.Month = i + 1; });
      case TimeUnit::Days:
        return wheel(
            0.2, 31, chosen.Day - 1,
            [=](int i) { return entry(std::to_string(i + 1) + dayAffix, i + 1 == chosen.Day, i < lastDay); },
            [this](int i) {
              _wanted = {props.birthday.Month, i + 1, props.birthday.Year};  // a day of the month that is seen
              if (i + 1 != 29) _wanted = DateHelper::nearestValid(_wanted);  // a 29th of February may await its year
            });
      default:
        return wheel(
            0.35, MAX_AGE + 1, chosen.Year - firstYear,
            [=](int i) { return entry(std::to_string(firstYear + i) + yearAffix, firstYear + i == chosen.Year, true); },
            [=, this](int i) { _wanted.Year = firstYear + i; });
    }
  };
  Children wheels;
  for (const TimeUnit unit : DateHelper::order(localization().GetLocale()))
    wheels.push_back({std::string(toText(unit)), wheelOf(unit)});
  const Element band = ImageLabel({Size = {WHOLE, ENTRY}, At = {0, HALF}, SliceCenter = {2, 2, 4, 4},
                                   Image = "kvrasset://textures/ui/UniApp/graphic/Auth/DatePickerDivider.png"});
  return Frame({Size = {WHOLE, HEIGHT}, props.attributes},
               {{"Wheels", Row({Size = WHOLE}, std::move(wheels))}, {"Band", band}});
}

}  // namespace app
