#pragma once

#include <optional>
#include <string>

#include "base/Enumeration.h"

// What the native host can be asked or told, by broadcasting a payload with the type's number.
ENUMERATION(NotificationType, VIEW_PROFILE, REPORT_ABUSE, VIEW_GAME_DETAILS, SHOW_TAB_BAR, HIDE_TAB_BAR, UNREAD_COUNT,
            PRIVACY_SETTINGS, BACK_BUTTON_NOT_CONSUMED, PURCHASE_TOKKA, VIEW_NOTIFICATIONS, APP_READY, CLOSE_MODAL,
            VIEW_GAME_DETAILS_ANIMATED, LAUNCH_GAME, VIEW_MY_FEED, SEARCH_GAMES, GAMES_SEE_ALL, ACTION_LOG_OUT,
            LAUNCH_CONVERSATION, UNIVERSAL_FRIENDS, OPEN_CUSTOM_WEBVIEW, OPEN_SOCIAL_MEDIA, SET_STATUS_BAR_STYLE,
            OPEN_YOUTUBE_VIDEO, DID_LOG_OUT, OPEN_PATRON_GUILD, ACTION_LOG_IN, OPEN_SETTINGS_WEBVIEW, DID_LOG_IN,
            OPEN_CAPTCHA_VIEW, DID_SIGN_UP, UNI_UNAUTHORIZED_LOG_OUT, NATIVE_SHARE);

// The host's number: its own list holds for the whole run, also where it lacks the type; without a list it is the place
// above.
std::optional<int> numberOf(NotificationType type);

void broadcast(NotificationType type, std::string payload = {});  // to the host, which hears it at once
