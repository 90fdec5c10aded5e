#pragma once

#include <functional>
#include <string>

#include "base/Promise.h"

class Json;
class Session;

namespace shell {

// The site draws its pictures when somebody first asks. `ask` gives the address of one, or "" while it is not drawn; it
// is asked again with growing pauses, the squares from `firstPause` on in seconds, for some two minutes.
Promise<std::string> onceDrawn(Session& session, std::function<Promise<std::string>()> ask, int firstPause = 1);

bool isDrawn(const Json& state);  // as the site tells it of one picture

}  // namespace shell
