#include "app/friends/AddFriendsTile.h"

#include "common/configuration/PolicyProvider.h"
#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/reports/events.h"
#include "common/style/AppStyleProvider.h"

namespace app {

using namespace vuxel;

void AddFriendsTile::open(bool hasFriendFinder) {
  events::buttonClick(service<Analytics>().EventStream, "addUniversalFriends", "AddFriendsButton");
  if (hasFriendFinder) {
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::AddFriends});
  } else {
    WebPageArguments arguments;
    arguments.titleKey = "CommonUI.Features.Label.Friends";
    arguments.searchType = "Players";
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GenericWebPage,
                                            .detail = StaticUrlPatterns::friends(),
                                            .extraProps = share(std::move(arguments))});
  }
}

Element AddFriendsTile::render() {
  const double size = props.thumbnailSize, line = font().BaseSize * font().CaptionHeader.RelativeSize;
  const bool hasFriendFinder = policy().getFriendFinder();
  const Element icon = ImageLabel({Size = 0.45 * size, At = HALF, Image = "UniApp/graphic/actions_friends_addfriend",
                                   ImageColor = theme().IconEmphasis});
  const Element button = ImageButton(
      {Size = size, Image = "UniApp/graphic/addfriendfill", ImageColor = theme().UIEmphasis,
       Activated = [this, hasFriendFinder] { open(hasFriendFinder); }},
      {{"Border",
        ImageLabel({Size = WHOLE, Image = "UniApp/graphic/addfriendborder", ImageColor = theme().SecondaryDefault})},
       {"Icon", icon}});
  return Frame(
      {Size = {size, WHOLE}},
      {{"Button", button},
       {"Text", TextLabel({textLook(font().CaptionHeader, theme().TextEmphasis),
                           Text = text("Feature.Chat.Label.AddFriends"), Position = {0, size + 8}, Size = {WHOLE, line},
                           FitText = true, MinTextSize = 10, MaxTextSize = line, TextEllipsis = true})}});
}

Element AddFriendHint(const Attributes& attributes) {
  constexpr double CARET = 8;
  const Color& fill = theme().BackgroundUIContrast;
  const auto line = [](const Attributes& look, const char* key) {
    return TextLabel({look, Text = text(key), Size = {WHOLE, 0}, FitContent = Axis::Y, TextWrap = true,
                      TextXAlignment = Align::Start});
  };
  const Element words =
      Column({Padding = 12, Gap = 4},
             {{"Title", line(textLook(font().CaptionHeader, theme().TextEmphasis), "Feature.Home.AddFriendHintTitle")},
              {"Text",
               line(textLook(font().CaptionBody, theme().TextDefault), "Feature.Home.PeopleList.AddNearbyFriendTip")}});
  return Frame(
      attributes,
      {{"Caret",
        ImageLabel({Size = {CARET, 16}, At = {0, HALF}, Image = "UniApp/graphic/tooltipcaretLeft", ImageColor = fill})},
       {"Bubble", ImageLabel({buttonFill(fill), At = {CARET, HALF}, Size = {WHOLE - CARET, 0}, FitContent = Axis::Y},
                             {{"Words", words}})}});
}

}  // namespace app
