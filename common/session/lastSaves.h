#pragma once

#include "base/Promise.h"

class Session;

// What a user has changed and nobody has sent yet goes before a log-out, while the site still knows who it is from.
//
//   listen(loggingOut(), [this] { holdLogOut(saveAll()); });
//
Signal<>& loggingOut();
void holdLogOut(const Promise<Done>& saving);  // at any time

// For the log-out: resolves when all of them have ended, or 2 s later.
Promise<Done> lastSaves(Session& session);
