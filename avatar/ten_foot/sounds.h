#pragma once

#include <string_view>

namespace avatar {

void play(std::string_view sound);  // one of the console's

}  // namespace avatar
