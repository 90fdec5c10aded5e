#include "app/home/AddFriendsTile.h"

#include "app/reports/events.h"
#include "common/configuration/PolicyProvider.h"
#include "common/http/SitePages.h"
#include "common/localization/LocalizationProvider.h"
#include "common/navigation/WebPageArguments.h"
#include "common/navigation/thunks.h"
#include "common/style/AppStyleProvider.h"

namespace app {

using namespace vuxel;

void AddFriendsTile::open(bool hasFriendFinder) {
  events::buttonClick(service<Analytics>().EventStream, "addUniversalFriends", "AddFriendsButton");
  if (hasFriendFinder) {
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::AddFriends});
  } else {
    dispatch(thunks::NavigateDown, PageInfo{.name = AppPage::GenericWebPage,
                                            .detail = StaticUrlPatterns::friends(),
                                            .extraProps = WebPageArguments::titled("CommonUI.Features.Label.Friends")});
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
  return Frame({Size = {size, WHOLE}},
               {{"Button", button},
                {"Text", TextLabel({textLook(font().CaptionHeader, theme().TextEmphasis),
                                    Text = text("Feature.Chat.Label.AddFriends"), Position = {0, size + 8},
                                    Size = {WHOLE, line}, TextEllipsis = true})}});
}

Element AddFriendHint::render() {
  constexpr double CARET = 8;
  const Element words = Column(
      {Padding = 12, Gap = 4, Size = WHOLE, VerticalAlignment = Align::Center},
      {{"Title",
        TextLabel({textLook(font().CaptionHeader, theme().TextEmphasis), Text = text("Feature.Home.AddFriendHintTitle"),
                   Size = {WHOLE, 0}, FitContent = Axis::Y, TextWrap = true, TextXAlignment = Align::Start})},
       {"Text", TextLabel({textLook(font().CaptionBody, theme().TextDefault), LayoutOrder = 1,
                           Text = text("Feature.Home.PeopleList.AddNearbyFriendTip"), Size = {WHOLE, 0},
                           FitContent = Axis::Y, TextWrap = true, TextXAlignment = Align::Start})}});
  return Frame(
      {Size = {props.width, props.height}},
      {{"Caret", ImageLabel({Size = {CARET, 16}, At = {0, HALF}, AnchorPoint = {0, 0.5},
                             Image = "UniApp/graphic/tooltipcaretLeft", ImageColor = theme().BackgroundUIDefault})},
       {"Bubble", ImageLabel({uikivo::buttonFill(theme().BackgroundUIDefault), Position = {CARET, 0},
                              Size = {WHOLE - CARET, WHOLE}},
                             {{"Words", words}})}});
}

}  // namespace app
