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
  return ImageLabel({Size = PICTURE, At = {0, HALF}, Image = address, BackgroundColor = theme().PlaceHolder},
                    {{"Round", ImageLabel({Size = WHOLE, Image = "UniApp/graphic/profilemask",
                                           ImageColor = theme().BackgroundDefault})},
                     {"Presence", ImageLabel({Size = 14, At = WHOLE - 2, Image = dot})}});
}

Element line(std::string shown, const uikivo::TextLook& look, const Color& color, double y) {
  return TextLabel({textLook(look, color), Text = std::move(shown), At = {PICTURE + 14, HALF + y},
                    Size = {WHOLE - (PICTURE + 14 + BUTTON + 8), 24}, TextXAlignment = Align::Start,
                    TextEllipsis = true});
}

}  // namespace

void FriendTile::mapState(const kelta::State& store, Props& props) {
  props.user = store[slices::Users].get(props.userId);
}

Element FriendTile::render() {
  if (!props.user) return nothing;
  const User& user = *props.user;
  return Frame(
      {Size = {WHOLE, HEIGHT}, LayoutOrder = props.layoutOrder},
      {{"Picture", picture(user)},
       {"Name", line(user.name, font().Header2, theme().TextEmphasis, -11)},
       {"Presence", line(userPresenceToText(localization(), user), font().CaptionBody, theme().TextDefault, 12)},
       {"Invite", props.onInvite ? renderInvite() : nothing}});
}

Element FriendTile::renderInvite() const {
  const bool isSent = props.invitation == Invitation::Sent;
  const Color& color = isSent                                     ? theme().Success
                       : props.invitation == Invitation::Failed   ? theme().Alert
                       : props.invitation == Invitation::OnItsWay ? theme().UIEmphasis
                                                                  : theme().IconEmphasis;
  const Element icon = ImageLabel({Size = ICON, At = HALF,
                                   Image = isSent ? "UniApp/icons/actions_selectOn" : "UniApp/icons/GameDetails/share",
                                   ImageColor = color});
  return ImageButton({Size = BUTTON, At = {WHOLE, HALF},
                      Activated =
                          [this] {
                            const bool isOpen =
                                props.invitation == Invitation::None || props.invitation == Invitation::Failed;
                            if (isOpen) props.onInvite(props.userId);
                          }},
                     {{"Icon", icon}});
}

}  // namespace friends
