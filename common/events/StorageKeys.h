#pragma once

#include "base/Enumeration.h"

// Keys of the persistent app storage. The host reads and writes them too.
ENUMERATION(LocalStorageKey, UserId, Username, Membership, IsUnder13, KivoraLocaleId, GameLocaleId, AuthenticatedTheme,
            CredentialValue);

// What the app and the host tell each other while both run. The two with credentials hold passwords: they never reach a
// log or a file, and go as soon as somebody has read them.
ENUMERATION(MemStorageKeys, ThemeUpdate, NativeShellEvent, AuthenticatedCredentials, AutoFillCredentials,
            BrowserTrackerId);
