#include "app/friends/UserTile.h"

#include <algorithm>

#include "app/friends/Headshot.h"
#include "common/configuration/Features.h"
#include "common/style/AppStyleProvider.h"
#include "widgets/people/UserThumbnail.h"

namespace app {

using namespace vuxel;

namespace {

constexpr double PICTURE_GAP = 8, DOT = 12;

double lineHeight() { return font().BaseSize * font().CaptionHeader.RelativeSize; }

bool isOnline(const User& user) {
  const bool countsUnknown = !flags::UniAppNilUserPresenceFix();
  return user.presence ? *user.presence != PresenceType::OFFLINE : countsUnknown;
}

}  // namespace

double heightOfUserTile(double thumbnailSize) {
  constexpr double DESCENDERS = 4;  // reach below their line
  const double game = flags::GetFFlagUniAppDisplayFriendInGame() ? lineHeight() + 4 : 0;
  return thumbnailSize + PICTURE_GAP + lineHeight() + game + DESCENDERS;
}

Element UserTile::render() {
  const User& user = *props.user;
  const bool isPlaying = flags::GetFFlagUniAppDisplayFriendInGame() && user.presence == PresenceType::IN_GAME;
  const Element dot =
      ImageLabel({Size = DOT, Image = "UniApp/graphic/friendpresence", ImageColor = theme().OnlineStatus});
  const Element name =
      TextLabel({fittingLook(font().CaptionHeader, theme().TextEmphasis), MinTextSize = 12, Text = user.name,
                 TextXAlignment = Align::Start, FitContent = Axis::X, Size = {0, lineHeight()},
                 MaxSize = {props.thumbnailSize - (isOnline(user) ? DOT + 4 : 0), 100}});
  const Element place =
      TextLabel({textLook(font().CaptionSubHeader, theme().TextMuted), Text = widgets::playedGame(user),
                 Position = {0, props.thumbnailSize + PICTURE_GAP + lineHeight() + 4}, Size = {WHOLE, lineHeight()},
                 TextEllipsis = true});
  return ImageButton({Ref = _tile, Size = {props.thumbnailSize, heightOfUserTile(props.thumbnailSize)},
                      PressTint = false, Activated = [this] { props.onActivated(props.user, *_tile); }},
                     {{"Picture", Headshot(user, props.thumbnailSize)},
                      {"NameRow", Row({Position = {0, props.thumbnailSize + PICTURE_GAP}, Size = {WHOLE, lineHeight()},
                                       Gap = 4, HorizontalAlignment = Align::Center, VerticalAlignment = Align::Center},
                                      {{"Dot", isOnline(user) ? dot : nothing}, {"Name", name}})},
                      {"Game", isPlaying ? place : nothing}});
}

}  // namespace app
