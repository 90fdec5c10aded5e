#pragma once

#include <string>
#include <vector>

#include "base/Enumeration.h"
#include "base/Shared.h"
#include "common/Ids.h"

namespace shell {

ENUMERATION(Screen, Start, SignIn, LinkAccount, SetCredentials, Hub, GameDetail, GameGenre, GameSearch, GameImages,
            Badges, Settings, Account, ScreenEdges, AvatarEditor, Panel);

// The hub's tabs, from left to right.
ENUMERATION(HubTab, Home, Avatar, Games, Friends, Catalog);

struct Question;  // panels/ask.h

// A screen, and what it shows.
struct Route {
  shell::Screen screen = Screen::Start;
  PlaceId placeId = {};
  std::string words = {};          // of a sort: its name; of a search: what was typed
  int error = 0;                   // its number, which led there
  int picture = 0;                 // of the game, from 0; it counts on where they begin anew
  Shared<Question> question = {};  // of a panel
  bool operator==(const Route&) const = default;
};

// What is open, the top one first. Two may show the same: each has its number. The start screen is always one and the
// same.
struct OpenScreen {
  int number = 0;
  Shared<Route> route;
  bool operator==(const OpenScreen&) const = default;
};
using OpenScreens = std::vector<OpenScreen>;

// Where a screen lies, for what is in it: context<ScreenPlace>().
struct ScreenPlace {
  int number = 0;
  bool isSeen = true;  // nothing hides it
  bool operator==(const ScreenPlace&) const = default;
};

}  // namespace shell
