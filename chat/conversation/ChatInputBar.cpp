#include "chat/conversation/ChatInputBar.h"

#include <algorithm>

#include "common/localization/LocalizationProvider.h"
#include "common/style/AppStyleProvider.h"
#include "common/text/Text.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "engine/input/Input.h"

namespace chat {

using namespace vuxel;

namespace {

constexpr double HEIGHT = 48, MARGIN = 6;  // of the bar with one line
constexpr double BUTTON_WIDTH = 52, COUNT = 14;

engine::InputService& input() { return engine::current().input(); }

}  // namespace

std::string_view ChatInputBar::message() const { return props.keepsBlanks ? _text : TextUtility::Trim(_text); }

ChatInputBarState ChatInputBar::stateOfText() const {
  const std::size_t length = message().size();
  const bool isTooLong = length > props.maxBytes;
  return {.isEmpty = _text.empty(), .isValid = length > 0 && !isTooLong, .tooLong = isTooLong ? length : 0};
}

void ChatInputBar::init() {
  _text = props.draft;
  setState([this](ChatInputBarState& now) { now = stateOfText(); });
  const auto heed = [this](const Input& key, bool) { keyPressed(key); };
  listen(input().began, heed);
  listen(input().changed, heed);
}

void ChatInputBar::didUpdate(const Props& previous, const ChatInputBarState&) {
  if (props.isOnTop && !previous.isOnTop) takeKeys();
}

void ChatInputBar::takeKeys() {
  if (!props.isEnabled || engine::isMobile(engine::current().host().device.kind)) return;
  later([this] {  // whoever sits at keys just writes, unless they do so elsewhere by now
    if (_box && props.isOnTop && !input().focusedBox()) input().focus(*_box);
  });
}

// The text box has taken the key for a new line.
void ChatInputBar::keyPressed(const Input& key) {
  if (key.key != KeyCode::Return || input().held(KeyCode::Shift)) return;
  if (!_box || !(input().focusedBox() == _box)) return;
  _box->set(Text = _before);
  send();
}

void ChatInputBar::edited(const Object& box) {
  _before = std::exchange(_text, box.get(Text));
  setState([this](ChatInputBarState& now) { now = stateOfText(); });
  if (!_text.empty() && box.get(IsFocused)) props.onTyping();
}

void ChatInputBar::send() {
  const std::string text(message());
  if (!stateOfText().isValid) return;
  _box->set(Text = "");
  props.onSend(text);
}

// Two buttons at one place: a tap that was meant for one doesn't press the other.
Child ChatInputBar::renderButton() {
  const bool isGames = props.onGames && state.isEmpty;
  const auto act = [this, isGames] { isGames ? props.onGames() : send(); };
  const Color strong = theme().SystemPrimaryDefault;
  const Color fill = isGames ? Color(strong, 1) : state.isValid ? strong : theme().UIMuted;
  const Color sign = isGames ? theme().IconDefault : state.isValid ? theme().SystemPrimaryContent : theme().IconDefault;
  const Element icon = ImageLabel({Size = isGames ? 24 : 16, At = HALF, ImageColor = sign,
                                   Image = isGames ? "kvrasset://textures/ui/UniApp/icons/ic-games.png"
                                                   : "kvrasset://textures/ui/UniChat/icons/ic-send.png"});
  const Element disc = ImageLabel(
      {Size = 32, At = HALF, ImageColor = fill, Image = "kvrasset://textures/ui/UniChat/graphic/send-white.png"},
      {{"Icon", icon}});
  return {isGames ? "Games" : "Send", ImageButton({Size = {BUTTON_WIDTH, HEIGHT}, AnchorPoint = {1, 1},
                                                   Position = {WHOLE, WHOLE + MARGIN}, Activated = act},
                                                  {{"Disc", disc}})};
}

Element ChatInputBar::renderField() {
  constexpr double ROUND = 6;
  const double lines = state.tooLong > 0 ? 3.5 : 4.5;  // the count takes the place of one: a turned phone has no more
  const uikivo::TextLook look = sized(props.textSize, font().Body);
  const double line = font().BaseSize * look.RelativeSize;
  const double least = HEIGHT - 2 * MARGIN;
  const Element box = TextBox(
      {textLook(look, theme().TextEmphasis), Ref = _box, Size = {WHOLE, 0}, FitContent = Axis::Y, MinSize = {0, least},
       MaxSize = {10000, lines * line + 2 * ROUND}, Padding = {12, ROUND}, ManyLines = true, TextWrap = true,
       TextXAlignment = Align::Start, ClearTextOnFocus = false, ManualFocusRelease = true, NativeOverlay = true,
       Text = _text, changed(Text) = [this](Object& box) { edited(box); },
       PlaceholderText = text("Feature.Chat.Label.ChatInputPlaceholder"), PlaceholderColor = theme().TextMuted});
  return ImageLabel({buttonFill(theme().BackgroundUIDefault), Size = {WHOLE - BUTTON_WIDTH - 10, 0},
                     FitContent = Axis::Y, Position = {10, MARGIN + (state.tooLong > 0 ? COUNT : 0)}},
                    {{"Input", box}});
}

Element ChatInputBar::render() {
  const Attributes bar = {Size = {WHOLE, 0}, FitContent = Axis::Y, PaddingBottom = MARGIN, Active = true,
                          BackgroundColor = theme().BackgroundDefault};
  const Element line = Frame({Size = {WHOLE, 1}, BackgroundColor = theme().Divider});
  if (!props.isEnabled) {
    const Element refusal =
        TextLabel({textLook(font().Body, theme().TextMuted), TextWrap = true, Position = {12, MARGIN},
                   Size = {WHOLE - 24, 0}, FitContent = Axis::Y, MinSize = {0, HEIGHT - 2 * MARGIN},
                   Text = text("Feature.Discussions.ChatInputBar.NoSendPermission")});
    return Frame(bar, {{"Line", line}, {"NoSendPermission", refusal}});
  }
  const std::string length = std::to_string(state.tooLong) + "/" + std::to_string(props.maxBytes);
  const Element count = TextLabel({textLook(font().Footer, theme().Alert), Text = length, Position = {10, MARGIN - 2},
                                   Size = {WHOLE - BUTTON_WIDTH - 10, COUNT}, TextXAlignment = Align::End});
  return Frame(
      bar, {{"Line", line}, {"Length", state.tooLong > 0 ? count : nothing}, {"Field", renderField()}, renderButton()});
}

}  // namespace chat
