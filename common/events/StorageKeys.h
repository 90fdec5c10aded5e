#pragma once

#include "base/Enumeration.h"

// Keys of the persistent app storage. The host reads and writes them too.
ENUMERATION(LocalStorageKey, UserId, Username, Membership, IsUnder13, KivoraLocaleId, GameLocaleId, AuthenticatedTheme,
            CredentialValue);

// Keys of the in-memory storage shared with the host: each is a channel. The two for credentials carry log-in secrets:
// their values are never logged or persisted, and are removed once handed over.
ENUMERATION(MemStorageKeys, ThemeUpdate, NativeShellEvent, AuthenticatedCredentials, AutoFillCredentials,
            BrowserTrackerId);
