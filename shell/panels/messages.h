#pragma once

#include <string_view>

#include "base/Promise.h"
#include "common/localization/LocalizationContext.h"
#include "packages/kelta/Store.h"
#include "shell/panels/Message.h"

namespace shell {

namespace messages {

using enum Message::Kind;

inline constexpr Message DEFAULT_ERROR{Error, 0, "ErrorOccurredTitle", "DefaultErrorPhrase"},
    FAVORITE_FAILED{Error, 301, "CannotFavoriteTitle", "DefaultErrorPhrase"},
    FAVORITE_FLOOD{Error, 302, "CannotFavoriteTitle", "FavoriteFloodPhrase"},
    CANNOT_JOIN_FROM_TOOL{Error, 401, "ToolErrorTitle", "ToolCannotJoinPhrase"},
    STILL_IN_DEVELOPMENT{Error, 402, "ToolErrorTitle", "ToolInDevelopmentPhrase"},
    NOT_IN_TOOL{Error, 403, "ToolErrorTitle", "ToolNotAvailablePhrase"},
    WEAR_PACKAGE{Error, 501, "UnableToEquipTitle", "UnableToEquipPhrase"},
    WEAR_OUTFIT{Error, 601, "UnableToWearOufitTitle", "UnableToWearOufitPhrase"},
    BUY_PACKAGE{Error, 701, "UnableToDoPurchaseTitle", "UnableToDoPurchasePhrase"},
    BUY_TOKKA{Error, 801, "UnableToDoTokkaPurchaseTitle", "UnableToDoTokkaPurchasePhrase"},
    INVALID_USERNAME{Error, 1101, "InvalidUsernameTitle", "InvalidUsernamePhrase"},
    INVALID_PASSWORD{Error, 1102, "InvalidPasswordTitle", "InvalidPasswordPhrase"},
    NOTHING_ENTERED{Error, 1107, "ErrorOccurredTitle", "NoUsernameOrPasswordEnteredPhrase"},
    NO_CONNECTION{Error, 1108, "AuthenticationErrorTitle", "WebServerConnectFailPhrase"},
    PARTY_WINDOW{Error, 1201, "ErrorOccurredTitle", "PopupPartyUIErrorPhrase"},
    SET_CROSS_PLAY{Error, 1401, "ErrorOccurredTitle", "SetCPPSettingErrorPhrase"};

inline constexpr Message DEFAULT_ALERT{Alert, 0, "AlertOccurredTitle", "DefaultAlertPhrase"},
    UNLOCKED_GAMES{Alert, 101, "UnlockedUGCTitle", "UnlockedUGCPhrase"},
    LOST_CONTROLLER{Alert, 201, "ControllerLostConnectionTitle", "ControllerLostConnectionPhrase"},  // {displayName}
    LOST_USER{Alert, 202, "ActiveUserLostConnectionTitle", "ActiveUserLostConnectionPhrase"},
    PLAY_MORE_GAMES{Alert, 301, "PlayMyPlaceMoreGamesTitle", "PlayMyPlaceMoreGamesPhrase"},
    CROSS_PLAY_WELCOME{Alert, 401, "CPPWelcomeTitle", "CPPWelcomePhrase"},
    LINK_INFO{Alert, 1201, "PlatformLinkInfoTitle", "PlatformLinkInfoMessage"};

}  // namespace messages

// For what services and the console answer, by their numbers and names.
const Message& joinError(int result);  // of a game
const Message& voteError(std::string_view reason);
const Message& accountError(int result);       // of log-in, sign-up, linking
const Message& registrationError(int result);  // of the console's user, or of the choice of one
const Message* signedOut(int reason);          // null: nobody needs to be told

// Ends when it has been read. Errors that the console's settings cause lead on to the account's screen. What a service
// has said itself takes the place of the message's text.
Promise<Done> tell(kelta::Store& store, const Message& message, TextArguments arguments = {}, std::string reason = {});

}  // namespace shell
