#include "shell/friends/FriendCard.h"

#include "common/localization/LocalizationProvider.h"
#include "shell/elements/plate.h"
#include "shell/elements/shadow.h"
#include "shell/look/Look.h"
#include "shell/pictures/Picture.h"

namespace shell {

using namespace vuxel;

namespace {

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

Element icon(const char* name, double size, const Color& color) {
  return ImageLabel(
      {Image = "kvrasset://textures/ui/Shell/Icons/" + std::string(name), ImageColor = color, Size = size, At = HALF});
}

// A picture stands in the middle of the `room` before it.
Element line(const Type& type, const Color& color, const std::string& words, double room = 0,
             const Element& picture = nothing) {
  constexpr double GAP = 10;
  const double start = room > 0 ? room + GAP : 0;
  return Frame({Size = {WHOLE, type.size + 6}},
               {{"Icon", Frame({Size = {room, WHOLE}}, {{"Picture", picture}})},
                {"Text", TextLabel({look(type, color), Text = words, TextXAlignment = Align::Start, TextEllipsis = true,
                                    Position = {start, 0}, Size = {WHOLE - start, WHOLE}})}});
}

}  // namespace

Children FriendCard::lines(const Color& text, const Color& quiet) {
  constexpr double DOT = 20;
  const Friend& who = props.who;
  const Presence presence = presenceOf(who);
  const Color dot = _selected && !props.isPlain ? text : presence.color;
  const double logo = props.isPlain ? 24 : DOT;
  Children lines;
  if (!who.gamertag.empty()) lines.push_back({"Gamertag", line(type::CAPTION, text, who.gamertag)});
  if (!who.name.empty())
    lines.push_back({"Name", line(type::LEAST, text, who.name, logo, icon("KivoraIcon24.png", logo, text))});
  lines.push_back(
      {"Presence", line(type::LEAST, quiet, presence.text, logo, icon("OnlineStatusIcon@1080.png", DOT, dot))});
  return lines;
}

Element FriendCard::render() {
  constexpr double BESIDE = 12;
  const bool isPlain = props.isPlain, isLit = _selected && !isPlain;
  const double left = isPlain ? 0 : 10, face = isPlain ? 104 : 100, start = left + face + BESIDE;
  const Length height = isPlain ? Length(face) : WHOLE;  // the line lies below
  const Color text = isLit ? colors::SELECTED_TEXT : colors::TEXT;
  const Color box = isLit ? colors::SELECTED : props.isCurrent ? colors::OWNED_TILE : colors::TILE;
  const Attributes look =
      isPlain ? Attributes{BackgroundColor = Color(colors::TEXT, _selected ? 0.75 : 1)} : plate(box);
  return ImageButton(
      {Size = WHOLE, PressTint = false, selectable(), look, Activated = props.onPress, _selected.follow()},
      {{"Face",
        Frame({Position = {left, 0}, Size = {face, height}},
              {{"Box", Frame({Size = face, At = HALF, BackgroundColor = colors::PANEL},
                             {{"Shadow", shadow()},
                              {"Ground", Frame({Size = WHOLE, BackgroundColor = colors::PANEL})},
                              {"Picture",
                               make<Picture>({.picture = {PictureKind::Head, props.who.userId},
                                              .instead = "kvrasset://textures/ui/Shell/Icons/DefaultProfileIcon.png",
                                              .hasSpinner = false})}})}})},
       {"Lines", Column({Gap = 2, Position = {start, 0}, Size = {WHOLE - start - BESIDE, height},
                         VerticalAlignment = Align::Center},
                        lines(text, _selected ? text : colors::QUIET_TEXT))},
       {"Line",
        isPlain ? Frame({Position = {start, WHOLE - 2}, Size = {WHOLE - start, 2}, BackgroundColor = colors::BUTTON})
                : nothing}});
}

}  // namespace shell
