#include "shell/panels/messages.h"

#include <algorithm>
#include <array>

#include "shell/panels/ask.h"

namespace shell {

namespace {

using enum Message::Kind;

constexpr Message UNKNOWN_ERROR{Error, 0, "ErrorOccurredTitle", "DefaultErrorPhrase"};
constexpr Message UNKNOWN_ALERT{Alert, 0, "AlertOccurredTitle", "DefaultAlertPhrase"};

constexpr std::array SIGNED_OUT = {
    Message{Alert, 1001, "AlertOccurredTitle", "ReauthUnknownPhrase"},
    Message{Alert, 1002, "ReauthSignedOutTitle", "ReauthSignedOutPhrase"},
    Message{Alert, 1003, "ReauthSignedOutTitle", "ReauthInvalidSessionPhrase"},
    Message{Alert, 1004, "ReauthUnlinkTitle", "ReauthUnlinkPhrase"},
    Message{Alert, 1005, "ReauthRemovedTitle", "ReauthRemovedPhrase"},
    Message{Alert, 1006, "ReauthRemovedTitle", "ReauthRemovedPhrase"},
    Message{Alert, 0, "", ""},  // by the person's own wish
    Message{Alert, 1007, "ReauthMaintenanceTitle", "ReauthMaintenancePhrase"},
};

struct LogInError {
  int result;
  Message message;
};
constexpr std::array LOG_IN = {
    LogInError{-1, {Error, 901, "AuthenticationErrorTitle", "AuthErrorPhrase"}},
    LogInError{14, {Error, 915, "ErrorOccurredTitle", "LinkInvalidPassword"}},
    LogInError{18, {Error, 919, "AuthenticationErrorTitle", "UserIsGuestAccount"}},
    LogInError{19, {Error, 920, "ReauthMaintenanceTitle", "ReauthMaintenancePhrase"}},
};

}  // namespace

const Message* signedOut(int reason) {
  constexpr int WANTED = 6;
  if (reason == WANTED) return nullptr;
  return reason >= 0 && reason < static_cast<int>(SIGNED_OUT.size()) ? &SIGNED_OUT[reason] : &UNKNOWN_ALERT;
}

const Message& logInError(int result) {
  const auto found = std::ranges::find(LOG_IN, result, &LogInError::result);
  return found == LOG_IN.end() ? UNKNOWN_ERROR : found->message;
}

Promise<Done> tell(kelta::Store& store, const Message& message) {
  const bool isAlert = message.kind == Alert;
  const std::string number = std::to_string(message.number);
  co_await ask(store, {.title = "Shell." + std::string(message.title),
                       .text = "Shell." + std::string(message.text),
                       .buttons = {"Shell.OkWord"},
                       .picture = isAlert ? "kvrasset://textures/ui/Shell/Icons/AlertIcon.png"
                                          : "kvrasset://textures/ui/Shell/Icons/ErrorIconLargeCopy@1080.png",
                       .level = Level::Message,
                       .report = {{"WidgetName", "ErrorOverlay"}, {isAlert ? "AlertId" : "ErrorCode", number}}});
  co_return Done{};
}

}  // namespace shell
