#include "widgets/people/UserThumbnail.h"

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/style/FixedColors.h"
#include "common/text/Text.h"
#include "common/users/UserPictures.h"

namespace widgets {

using namespace vuxel;

std::string playedGame(const User& user) {
  constexpr std::string_view PLAYING = "Playing";
  const std::string location = user.lastLocation.value_or("");
  if (!location.starts_with(PLAYING)) return location;
  return std::string(TextUtility::LeftTrim(std::string_view(location).substr(PLAYING.size())));
}

Element UserThumbnail(const UserThumbnailProps& props) {
  const UserThumbnailMeasurements& sizes = props.measurements;
  const User& user = *props.user;
  const auto icon = sizes.icons.find(user.presence.value_or(PresenceType::OFFLINE));
  const auto line = [](const std::string& shown, const uikivo::TextLook& look, const Color& color, double size) {
    return TextLabel({textLook(look, color), TextSize = size, Size = {WHOLE, size}, Text = shown, TextEllipsis = true});
  };

  std::string picture = user.thumbnail(props.thumbnailType, "Size150x150");
  if (picture.empty()) picture = Constants::AVATAR_PLACEHOLDER_IMAGE;
  const Element presence =
      icon == sizes.icons.end()
          ? nothing
          : ImageLabel({Size = sizes.iconSize, At = WHOLE - sizes.iconOffset, Image = icon->second});
  const Element mask = ImageLabel({Size = WHOLE, Image = sizes.maskImage, ImageColor = props.highlightColor});
  const std::string game = playedGame(user);
  return Column({Size = {sizes.thumbnailSize, 0}, FitContent = Axis::Y, Gap = 3, props.attributes},
                {{"Picture", ImageLabel({Size = sizes.thumbnailSize, Image = picture,
                                         BackgroundColor = Constants::Color::GRAY_AVATAR_BACKGROUND},
                                        {{"Mask", mask}, {"Presence", presence}})},
                 {"Name", line(user.name, font().CaptionHeader, theme().TextEmphasis, sizes.nameSize)},
                 {"Location", user.presence == PresenceType::IN_GAME
                                  ? line(game.empty() ? text("Common.Presence.Label.Online") : game, font().CaptionBody,
                                         theme().TextDefault, sizes.locationSize)
                                  : nothing}});
}

Element UserThumbnailDefaultOrientation(UserThumbnailProps props) {
  props.measurements = {.thumbnailSize = 90,
                        .maskImage = "kvrasset://textures/ui/UniApp/graphic/gr-avatar mask-90x90.png",
                        .nameSize = 20,
                        .icons = {{PresenceType::ONLINE, "UniApp/icons/ic-blue-online"},
                                  {PresenceType::IN_GAME, "UniApp/icons/ic-green-ingame"},
                                  {PresenceType::IN_FORGEWELL, "UniApp/icons/ic-orange-inforgewell"}},
                        .iconSize = 24};
  return UserThumbnail(props);
}

Element UserThumbnailPortraitOrientation(UserThumbnailProps props) {
  props.measurements = {.thumbnailSize = 84,
                        .maskImage = "kvrasset://textures/ui/UniApp/graphic/gr-avatar mask-84x84.png",
                        .nameSize = 18,
                        .icons = {{PresenceType::ONLINE, "UniApp/graphic/gr-indicator-online"},
                                  {PresenceType::IN_GAME, "UniApp/graphic/gr-indicator-ingame"},
                                  {PresenceType::IN_FORGEWELL, "UniApp/graphic/gr-indicator-inforgewell"}},
                        .iconSize = 14,
                        .iconOffset = 5};
  return UserThumbnail(props);
}

}  // namespace widgets
