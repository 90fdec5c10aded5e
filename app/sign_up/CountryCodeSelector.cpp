#include "app/sign_up/CountryCodeSelector.h"

#include "base/Text.h"
#include "common/account/actions.h"
#include "common/account/requests.h"
#include "common/account/slices.h"
#include "common/http/Fetch.h"
#include "common/http/Networking.h"
#include "common/localization/LocalizationProvider.h"
#include "common/screen/slices.h"
#include "common/style/AppStyleProvider.h"
#include "packages/kelta/Store.h"
#include "widgets/frames/Line.h"
#include "widgets/inputs/GenericTextBox.h"
#include "widgets/loading/LoadingStateWrapper.h"

namespace app {

using namespace vuxel;

namespace {

Promise<Done> fetchCountries(kelta::Store& store, const Networking& networking) {
  store.dispatch(actions::SetCountryCodeList{co_await requests::GetCountryCodes(networking)});
  co_return Done{};
}

const Fetch<Done()> FETCH_COUNTRIES{"CountryCodes", fetchCountries};

}  // namespace

void CountryCodeSelector::mapState(const kelta::State& store, Props& props) {
  props.status = FETCH_COUNTRIES.GetFetchingStatus(store);
  props.countries = store[slices::CountryCodeList];
  props.formFactor = store[slices::FormFactor];
}

void CountryCodeSelector::didMount() {
  if (props.countries.empty()) (void)load();
}

void CountryCodeSelector::didUpdate(const Props& previous, const CountryCodeSelectorState&) {
  if (!props.isVisible || previous.isVisible) return;
  (void)_newest.begin();
  setState([](CountryCodeSelectorState& now) { now = {.isGone = false}; });
}

Promise<Done> CountryCodeSelector::load() { return dispatch(FETCH_COUNTRIES, service<Networking>()); }

Promise<Done> CountryCodeSelector::search(std::string typed) {
  const Newest::Turn turn = _newest.begin();
  co_await wait(0.3);
  if (turn.isCurrent()) setState(&CountryCodeSelectorState::searched, lowered(typed));
  co_return Done{};
}

Element CountryCodeSelector::renderList() {
  const double height = props.formFactor == FormFactor::WIDE ? 66 : 50;
  Children rows;
  for (const CountryCode& country : props.countries) {
    if (lowered(country.localizedName).find(state.searched) == std::string::npos) continue;
    const Element name = TextLabel({textLook(font().Body, theme().TextDefault), Text = country.localizedName,
                                    Size = {WHOLE - 60, WHOLE}, TextXAlignment = Align::Start, TextEllipsis = true});
    const Element prefix = TextLabel({textLook(font().Body, theme().TextDefault), Text = "+" + country.prefix,
                                      Size = WHOLE, TextXAlignment = Align::End});
    const Element line = widgets::Line({Position = {0, WHOLE - 1}});
    rows.push_back(
        {country.code, ImageButton({Size = {WHOLE, height}, Activated = [this, country] { props.onSelected(country); }},
                                   {{"Name", name}, {"Prefix", prefix}, {"Line", line}})});
  }
  return ScrollingFrame({Size = WHOLE, FitCanvas = Axis::Y, ScrollAxis = Axis::Y, ScrollBarThickness = 4,
                         PaddingRight = 10, Layout = Arrange::List},
                        std::move(rows));
}

Element CountryCodeSelector::render() {
  const bool isWide = props.formFactor == FormFactor::WIDE;
  const Binding<double>& way = _way.to(props.isVisible ? 1 : 0);
  if (state.isGone && !props.isVisible) return nothing;
  const Element close =
      ImageButton({Size = 44, AnchorPoint = {0, 0}, Position = {-12, 0}, Activated = [this] { props.onClose(); }},
                  {{"Icon", ImageLabel({Size = 27, At = HALF, Image = "UniApp/icons/GameDetails/navigation/close",
                                        ImageColor = theme().TextEmphasis})}});
  const Element title =
      TextLabel({textLook(font().Header1, theme().TextEmphasis),
                 Text = text("Authentication.SignUp.Heading.CountryCodeSelector"), Size = {WHOLE, 44}});
  const Element icon =
      ImageLabel({Size = 24, At = {8, HALF}, Image = "UniApp/icons/ic-search-new", ImageColor = theme().UIDefault});
  const Element box = widgets::GenericTextBox(theme().BackgroundUIContrast,
                                              {Padding = {40, 0, 10, 0}, TextInputType = TextInput::NoSuggestions,
                                               PlaceholderText = text("Feature.Chat.Label.SearchWord"),
                                               changed(Text) = [this](Object& typed) { run(search(typed.get(Text))); }},
                                              {Position = {0, 60}, Size = {WHOLE, 44}}, {{"Icon", icon}});
  const Element countries = make<widgets::LoadingStateWrapper>({.dataStatus = props.status,
                                                                .renderOnLoaded = [this] { return renderList(); },
                                                                .onRetry = [this] { return load(); },
                                                                .debugName = "CountryCodeSelector"});
  const auto place = way.map([](double share) { return Length2(HALF, (2 - share) * WHOLE); });
  const auto shade = way.map([](double share) { return 1 - share / 2; });
  const Element sheet =
      ImageLabel({buttonFill(theme().BackgroundDefault), Active = true, Size = {WHOLE, WHOLE - (isWide ? 60 : 0)},
                  MaxSize = {isWide ? 600.0 : 10000.0, 10000}, AnchorPoint = {0.5, 1}, Position = place, Padding = 20},
                 {{"Title", title},
                  {"Close", close},
                  {"Search", box},
                  {"Countries", Frame({Position = {0, 124}, Size = {WHOLE, WHOLE - 124}}, {{"List", countries}})}});
  return Frame({Size = WHOLE, Active = true, BackgroundColor = Color(0, 0, 0), BackgroundTransparency = shade},
               {{"Sheet", sheet}});
}

}  // namespace app
