#include "chat/sync/slices.h"

#include "packages/kelta/handlers.h"

const kelta::Slice<chat::MostRecentlyPlayedGames> chat::slices::MostRecentlyPlayedGames{
    "MostRecentlyPlayedGames", {}, kelta::put(&chat::actions::SetMostRecentlyPlayedGames::games)};
