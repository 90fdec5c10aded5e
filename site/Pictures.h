#pragma once

#include <string>

namespace site {

// PNG pictures, always the same for one id.
std::string scenery(const std::string& id, int width, int height);   // of a game
std::string portrait(const std::string& id, int width, int height);  // of a person

}  // namespace site
