#pragma once

#include <string>

#include "packages/vuxel/Element.h"

namespace chat {

// In the place of a game card's button, for a game that has to be bought first: its price, and a button that does
// nothing yet.
vuxel::Element BuyToPlay(double price = 100, const std::string& text = "Buy to play!");

}  // namespace chat
