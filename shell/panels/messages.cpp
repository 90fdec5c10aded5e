#include "shell/panels/messages.h"

#include <algorithm>
#include <array>

#include "common/account/slices.h"
#include "shell/panels/ask.h"
#include "shell/screens/actions.h"

namespace shell {

namespace {

using enum Message::Kind;

template <class Key>
struct Entry {
  Key key;
  int number;
  std::string_view title, text;
};

constexpr std::string_view JOIN = "UnableToJoinTitle", ACCOUNT = "AuthenticationErrorTitle", ANY = "ErrorOccurredTitle",
                           VOTE = "CannotVoteTitle", OUT = "ReauthSignedOutTitle";

constexpr Entry<int> JOIN_ERRORS[] = {
    {-1, 112, JOIN, "DefaultJoinFailPhrase"},     {1, 101, JOIN, "AlreadyRunningPhrase"},
    {2, 102, JOIN, "WebServerConnectFailPhrase"}, {3, 103, JOIN, "AccessDeniedByWeb"},
    {4, 104, JOIN, "InstanceNotFound"},           {5, 105, JOIN, "GameFullPhrase"},
    {6, 106, JOIN, "FollowUserFailed"},           {7, 107, JOIN, "InvalidPrivilegeMultiplayerSessionPhrase"},
    {8, 108, JOIN, "InvalidPrivilegeUGCPhrase"},  {9, 109, JOIN, "AccessDeniedByWeb"},
    {10, 110, JOIN, "AccessDeniedByWeb"},         {11, 111, JOIN, "AccessDeniedByWeb"},
    {12, 113, JOIN, "MPSRestrictedPhrase"},       {13, 114, JOIN, "MPSBannedPhrase"},
    {14, 115, JOIN, "MPSPurchaseRequiredPhrase"}, {15, 116, JOIN, "UGCRestrictedPhrase"},
    {16, 117, JOIN, "UGCBannedPhrase"},           {17, 118, JOIN, "PrivilegeCheckFailPhrase"},
    {18, 119, JOIN, "InstanceNotFound"}};

constexpr Entry<std::string_view> VOTE_ERRORS[] = {{"FloodCheckThresholdMet", 201, VOTE, "VoteFloodPhrase"},
                                                   {"PlayGame", 202, VOTE, "VotePlayGamePhrase"}};

constexpr Entry<int> ACCOUNT_ERRORS[] = {{-1, 901, ACCOUNT, "AuthErrorPhrase"},
                                         {1, 902, ACCOUNT, "AuthInProgressPhrase"},
                                         {2, 903, ACCOUNT, "AuthAccountUnlinkedPhrase"},
                                         {3, 904, ACCOUNT, "AuthMissingGamePadPhrase"},
                                         {4, 905, ACCOUNT, "AuthNoUserDetectedPhrase"},
                                         {5, 906, ACCOUNT, "AuthHttpErrorDetected"},
                                         {6, 907, ANY, "LinkSignUpDisabled"},
                                         {7, 908, ANY, "LinkFlooded"},
                                         {8, 909, ANY, "LinkLeaseLocked"},
                                         {9, 910, ANY, "LinkAccountLinkingDisabled"},
                                         {10, 911, ANY, "LinkInvalidKivoraUser"},
                                         {11, 912, ANY, "LinkKivoraUserAlreadyLinked"},
                                         {12, 913, ANY, "LinkXboxUserAlreadyLinked"},
                                         {13, 914, ANY, "LinkIllegalChildAccountLinking"},
                                         {14, 915, ANY, "LinkInvalidPassword"},
                                         {15, 916, ANY, "LinkUsernamePasswordNotSet"},
                                         {16, 917, ANY, "LinkUsernameAlreadyTaken"},
                                         {17, 918, ANY, "LinkInvalidCredentials"},
                                         {18, 919, ACCOUNT, "UserIsGuestAccount"},
                                         {19, 920, "ReauthMaintenanceTitle", "ReauthMaintenancePhrase"}};

constexpr Entry<int> REGISTRATION_ERRORS[] = {{-1, 1301, ACCOUNT, "AuthErrorPhrase"},
                                              {1, 1302, ACCOUNT, "AuthNoUserDetectedPhrase"}};

constexpr Entry<int> SIGNED_OUT[] = {{0, 1001, "AlertOccurredTitle", "ReauthUnknownPhrase"},
                                     {1, 1002, OUT, "ReauthSignedOutPhrase"},
                                     {2, 1003, OUT, "ReauthInvalidSessionPhrase"},
                                     {3, 1004, "ReauthUnlinkTitle", "ReauthUnlinkPhrase"},
                                     {4, 1005, "ReauthRemovedTitle", "ReauthRemovedPhrase"},
                                     {5, 1006, "ReauthRemovedTitle", "ReauthRemovedPhrase"},
                                     {7, 1007, "ReauthMaintenanceTitle", "ReauthMaintenancePhrase"}};

// The table's messages, each of which is one for the whole run.
template <Message::Kind KIND, const auto& ENTRIES, class Key>
const Message& find(const Key& key, const Message& otherwise) {
  static constexpr auto MESSAGES = [] {
    std::array<Message, std::size(ENTRIES)> all;
    for (std::size_t i = 0; i < all.size(); ++i) all[i] = {KIND, ENTRIES[i].number, ENTRIES[i].title, ENTRIES[i].text};
    return all;
  }();
  const auto found = std::ranges::find(ENTRIES, key, [](const auto& entry) { return entry.key; });
  return found == std::end(ENTRIES) ? otherwise : MESSAGES[static_cast<std::size_t>(found - std::begin(ENTRIES))];
}

}  // namespace

const Message& joinError(int result) {
  static constexpr Message UNKNOWN{Error, 112, JOIN, "DefaultJoinFailPhrase"};
  return find<Error, JOIN_ERRORS>(result, UNKNOWN);
}

const Message& voteError(std::string_view reason) { return find<Error, VOTE_ERRORS>(reason, messages::DEFAULT_ERROR); }

const Message& accountError(int result) { return find<Error, ACCOUNT_ERRORS>(result, messages::DEFAULT_ERROR); }

const Message& registrationError(int result) {
  return find<Error, REGISTRATION_ERRORS>(result, messages::DEFAULT_ERROR);
}

const Message* signedOut(int reason) {
  constexpr int WANTED = 6;  // by the person
  return reason == WANTED ? nullptr : &find<Alert, SIGNED_OUT>(reason, messages::DEFAULT_ALERT);
}

Promise<Done> tell(kelta::Store& store, const Message& message, TextArguments arguments, std::string reason) {
  constexpr std::array CAUSED_BY_SETTINGS = {113, 116};
  const bool isAlert = message.kind == Alert;
  const int number = message.number;
  const bool leadsOn = !isAlert && !store.state()[slices::LocalUserId].empty() &&  // else there is no account yet
                       std::ranges::find(CAUSED_BY_SETTINGS, number) != CAUSED_BY_SETTINGS.end();
  const std::string title = "Shell." + std::string(message.title);
  if (!isAlert) arguments.insert_or_assign("code", number);
  Words text{"Shell." + std::string(message.text), std::move(arguments),
             isAlert ? "" : "Shell.ErrorMessageAndCodePrase"};
  if (!reason.empty()) {
    text.key.clear();
    text.given = std::move(reason);
  }
  const auto button =
      co_await ask(store, {.title = title,
                           .text = std::move(text),
                           .buttons = {leadsOn ? "Shell.GoToSettingsPhrase" : "Shell.OkWord"},
                           .picture = isAlert ? "kvrasset://textures/ui/Shell/Icons/AlertIcon.png"
                                              : "kvrasset://textures/ui/Shell/Icons/ErrorIconLargeCopy@1080.png",
                           .pictureSize = isAlert ? Vector2{416, 416} : Vector2{321, 264},
                           .level = Level::Message,
                           .sound = Sound::Error,
                           .message = &message,
                           .report = {{"WidgetName", "ErrorOverlay"},
                                      {"Title", title},
                                      {isAlert ? "AlertId" : "ErrorCode", std::to_string(number)}}});
  if (leadsOn && button) store.dispatch(actions::OpenScreen{{.screen = Screen::Account, .error = number}});
  co_return Done{};
}

}  // namespace shell
