#include "friends/FriendTile.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/users/slices.h"

namespace friends {

using namespace vuxel;

namespace {

constexpr double HEIGHT = 72;
constexpr double PICTURE = 56;
constexpr double BUTTON = 44;
constexpr double ICON = 24;  // in it

Element picture(const User& user) {
  const std::string address = user.thumbnail(FRIEND_PICTURE.thumbnailType, FRIEND_PICTURE.thumbnailSize);
  const bool isAway = user.presence.value_or(PresenceType::OFFLINE) == PresenceType::OFFLINE;
  const char* const dot = isAway                                   ? ""
                          : user.presence == PresenceType::ONLINE  ? "UniApp/graphic/gr-indicator-online"
                          : user.presence == PresenceType::IN_GAME ? "UniApp/graphic/gr-indicator-ingame"
                                                                   : "UniApp/graphic/gr-indicator-inforgewell";
  return ImageLabel(
      {Size = Length2(0, PICTURE, 0, PICTURE), Position = Length2(0, 0, 0.5, 0), AnchorPoint = Vector2{0, 0.5},
       BorderSizePixel = 0, Image = address, BackgroundColor = theme().PlaceHolder.Color},
      {{"Round", ImageLabel({bare(), Size = Length2(1, 0, 1, 0), Image = "UniApp/graphic/profilemask",
                             ImageColor = theme().BackgroundDefault.Color})},
       {"Presence", ImageLabel({bare(), Size = Length2(0, 14, 0, 14), Position = Length2(1, -2, 1, -2),
                                AnchorPoint = Vector2{1, 1}, Image = dot})}});
}

Element line(std::string shown, const uikivo::TextLook& look, const uikivo::ThemeColor& color, double y) {
  return TextLabel({bare(), textLook(look, color), Text = std::move(shown), Position = Length2(0, PICTURE + 14, 0.5, y),
                    AnchorPoint = Vector2{0, 0.5}, Size = Length2(1, -PICTURE - 14 - BUTTON - 8, 0, 24),
                    TextXAlignment = Align::Start, TextEllipsis = true});
}

}  // namespace

void FriendTile::mapState(const kelta::State& store, Props& props) {
  props.user = store[slices::Users].get(props.userId);
}

Element FriendTile::render() {
  if (!props.user) return nothing;
  const User& user = *props.user;
  return Frame(
      {bare(), Size = Length2(1, 0, 0, HEIGHT), LayoutOrder = props.layoutOrder},
      {{"Picture", picture(user)},
       {"Name", line(user.name, font().Header2, theme().TextEmphasis, -11)},
       {"Presence", line(userPresenceToText(localization(), user), font().CaptionBody, theme().TextDefault, 12)},
       {"Invite", props.onInvite ? renderInvite() : nothing}});
}

Element FriendTile::renderInvite() const {
  const bool isSent = props.invitation == Invitation::Sent;
  const uikivo::ThemeColor& color = isSent                                     ? theme().Success
                                    : props.invitation == Invitation::Failed   ? theme().Alert
                                    : props.invitation == Invitation::OnItsWay ? theme().UIEmphasis
                                                                               : theme().IconEmphasis;
  const Element icon = ImageLabel({bare(), Size = Length2(0, ICON, 0, ICON), Position = Length2(0.5, 0, 0.5, 0),
                                   AnchorPoint = Vector2{0.5, 0.5},
                                   Image = isSent ? "UniApp/icons/actions_selectOn" : "UniApp/icons/GameDetails/share",
                                   ImageColor = color.Color, ImageTransparency = color.Transparency});
  return ImageButton(
      {bare(), Size = Length2(0, BUTTON, 0, BUTTON), Position = Length2(1, 0, 0.5, 0), AnchorPoint = Vector2{1, 0.5},
       Activated =
           [this] {
             const bool isOpen = props.invitation == Invitation::None || props.invitation == Invitation::Failed;
             if (isOpen) props.onInvite(props.userId);
           }},
      {{"Icon", icon}});
}

}  // namespace friends
