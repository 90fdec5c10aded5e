#include "shell/friends/FriendCard.h"

#include "common/localization/LocalizationProvider.h"
#include "shell/elements/plate.h"
#include "shell/elements/shadow.h"
#include "shell/look/Look.h"
#include "shell/pictures/Picture.h"

namespace shell {

using namespace vuxel;

namespace {

constexpr double FACE = 100;

struct Presence {
  std::string text;
  Color color;
};

Presence presenceOf(const Friend& who) {
  switch (who.status) {
    case FriendStatus::InGame: return {who.location, colors::GOOD};
    case FriendStatus::InForgewell: return {who.location, colors::AWAY};
    case FriendStatus::Online: return {"Kivora", colors::SELECTED};
    default:
      return who.isOnConsole ? Presence{text("Shell.OnlineWord"), colors::SELECTED}
                             : Presence{text("Shell.OfflineWord"), colors::OFF_TEXT};
  }
}

Element line(const std::string& icon, const Color& iconColor, const Type& type, const Color& color,
             const std::string& words) {
  constexpr double ICON = 20, BESIDE = 30;
  const bool hasIcon = !icon.empty();
  return Frame(
      {Size = {WHOLE, type.size + 6}},
      {{"Icon", hasIcon ? ImageLabel({Image = icon, ImageColor = iconColor, Size = ICON, At = {0, HALF}}) : nothing},
       {"Text", TextLabel({look(type, color), Text = words, TextXAlignment = Align::Start, TextEllipsis = true,
                           Position = {hasIcon ? BESIDE : 0, 0}, Size = {WHOLE - (hasIcon ? BESIDE : 0), WHOLE}})}});
}

}  // namespace

Element FriendCard::lines(const Color& text, const Color& quiet) {
  const Friend& who = props.who;
  const Presence presence = presenceOf(who);
  const Color dot = _selected && !props.isPlain ? text : presence.color;
  Children lines;
  if (!who.gamertag.empty()) lines.push_back({"Gamertag", line("", {}, type::CAPTION, text, who.gamertag)});
  if (!who.name.empty())
    lines.push_back(
        {"Name", line("kvrasset://textures/ui/Shell/Icons/KivoraIcon24.png", text, type::LEAST, text, who.name)});
  lines.push_back({"Presence", line("kvrasset://textures/ui/Shell/Icons/OnlineStatusIcon@1080.png", dot, type::LEAST,
                                    quiet, presence.text)});
  return Column(
      {Gap = 2, Position = {FACE + 22, 0}, Size = {WHOLE - (FACE + 34), WHOLE}, VerticalAlignment = Align::Center},
      std::move(lines));
}

Element FriendCard::render() {
  const bool isLit = _selected && !props.isPlain;
  const Color text = isLit ? colors::SELECTED_TEXT : colors::TEXT;
  const Color box = isLit ? colors::SELECTED : props.isCurrent ? colors::OWNED_TILE : colors::TILE;
  const Attributes look =
      props.isPlain ? Attributes{BackgroundColor = Color(colors::TEXT, _selected ? 0.9 : 1)} : plate(box);
  return ImageButton(
      {Size = WHOLE, PressTint = false, selectable(), look, Activated = props.onPress, _selected.follow()},
      {{"Face",
        Frame({Position = {props.isPlain ? 0 : 10, 0}, Size = {FACE, WHOLE}},
              {{"Box", Frame({Size = FACE, At = HALF, BackgroundColor = colors::PANEL},
                             {{"Shadow", shadow()},
                              {"Ground", Frame({Size = WHOLE, BackgroundColor = colors::PANEL})},
                              {"Picture",
                               make<Picture>({.picture = {PictureKind::Head, props.who.userId},
                                              .instead = "kvrasset://textures/ui/Shell/Icons/DefaultProfileIcon.png",
                                              .hasSpinner = false})}})}})},
       {"Lines", lines(text, isLit ? colors::SELECTED_TEXT : colors::QUIET_TEXT)},
       {"Line", props.isPlain ? Frame({Position = {FACE + 22, WHOLE - 2}, Size = {WHOLE - (FACE + 22), 2},
                                       BackgroundColor = colors::TILE})
                              : nothing}});
}

}  // namespace shell
