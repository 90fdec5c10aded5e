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
constexpr double BUTTON_WIDTH = 52;

engine::InputService& input() { return engine::current().input(); }

}  // namespace

ChatInputBarState ChatInputBar::stateOf(std::string_view text) const {
  const std::size_t length = TextUtility::Trim(text).size();
  const bool isTooLong = length > props.maxBytes;
  return {.isEmpty = text.empty(), .isValid = length > 0 && !isTooLong, .tooLong = isTooLong ? length : 0};
}

void ChatInputBar::init() {
  _text = props.draft;
  setState([this](ChatInputBarState& now) { now = stateOf(_text); });
  const auto heed = [this](const Input& key, bool) { keyPressed(key); };
  listen(input().began, heed);
  listen(input().changed, heed);
}

void ChatInputBar::didMount() {
  if (engine::isMobile(engine::current().host().device.kind)) return;
  later([this] {  // whoever sits at keys just writes, unless they do so elsewhere by now
    if (!input().focusedBox()) input().focus(*_box);
  });
}

// The text box has taken the key for a new line.
void ChatInputBar::keyPressed(const Input& key) {
  if (key.key != KeyCode::Return || input().held(KeyCode::Shift) || !(input().focusedBox() == _box)) return;
  _box->set(Text = _before);
  send();
}

void ChatInputBar::edited(const Object& box) {
  _before = std::exchange(_text, box.get(Text));
  setState([this](ChatInputBarState& now) { now = stateOf(_text); });
  if (!_text.empty() && box.get(IsFocused)) props.onTyping();
}

void ChatInputBar::send() {
  const std::string text(TextUtility::Trim(_text));
  if (!stateOf(text).isValid) return;
  _box->set(Text = "");
  _sent = engine::now();
  props.onSend(text);
}

void ChatInputBar::browse() const {
  constexpr double DOUBLE_TAP = 0.5;  // its second half was meant for the button that stood there
  if (_sent < 0 || engine::now() > _sent + DOUBLE_TAP) props.onGames();
}

Element ChatInputBar::renderButton() {
  const bool isGames = props.onGames && state.isEmpty;
  const auto act = [this, isGames] { isGames ? browse() : send(); };
  const Color strong = theme().SystemPrimaryDefault;
  const Color fill = isGames ? Color(strong, 1) : state.isValid ? strong : theme().UIMuted;
  const Color sign = isGames ? theme().IconDefault : state.isValid ? theme().SystemPrimaryContent : theme().IconDefault;
  const Element icon = ImageLabel({Size = isGames ? 24 : 16, At = HALF, ImageColor = sign,
                                   Image = isGames ? "kvrasset://textures/ui/UniApp/icons/ic-games.png"
                                                   : "kvrasset://textures/ui/UniChat/icons/ic-send.png"});
  const Element disc = ImageLabel(
      {Size = 32, At = HALF, ImageColor = fill, Image = "kvrasset://textures/ui/UniChat/graphic/send-white.png"},
      {{"Icon", icon}});
  return ImageButton(
      {Size = {BUTTON_WIDTH, HEIGHT}, AnchorPoint = {1, 1}, Position = {WHOLE, WHOLE + MARGIN}, Activated = act},
      {{"Disc", disc}});
}

Element ChatInputBar::render() {
  constexpr double ROUND = 7, LINES = 4.5, COUNT = 14;
  const double line = font().BaseSize * font().Body.RelativeSize;
  const double least = HEIGHT - 2 * MARGIN;
  const Element box = TextBox(
      {textLook(font().Body, theme().TextEmphasis), Ref = _box, Size = {WHOLE, 0}, FitContent = Axis::Y,
       MinSize = {0, least}, MaxSize = {10000, LINES * line + 2 * ROUND}, Padding = {12, ROUND}, ManyLines = true,
       TextWrap = true, TextXAlignment = Align::Start, ClearTextOnFocus = false, ManualFocusRelease = true,
       NativeOverlay = true, Text = props.draft, changed(Text) = [this](Object& box) { edited(box); },
       PlaceholderText = text("Feature.Chat.Label.ChatInputPlaceholder"), PlaceholderColor = theme().TextMuted});
  const Element field = ImageLabel({buttonFill(theme().BackgroundUIDefault), Size = {WHOLE - BUTTON_WIDTH - 10, 0},
                                    FitContent = Axis::Y, Position = {10, MARGIN + (state.tooLong > 0 ? COUNT : 0)}},
                                   {{"Input", box}});
  const std::string length = std::to_string(state.tooLong) + "/" + std::to_string(props.maxBytes);
  const Element count = TextLabel({textLook(font().Footer, theme().Alert), Text = length, Position = {10, MARGIN - 2},
                                   Size = {WHOLE - BUTTON_WIDTH - 10, COUNT}, TextXAlignment = Align::End});
  return Frame({Size = {WHOLE, 0}, FitContent = Axis::Y, PaddingBottom = MARGIN, Active = true,
                BackgroundColor = theme().BackgroundDefault},
               {{"Line", Frame({Size = {WHOLE, 1}, BackgroundColor = theme().Divider})},
                {"Length", state.tooLong > 0 ? count : nothing},
                {"Field", field},
                {"Button", renderButton()}});
}

}  // namespace chat
