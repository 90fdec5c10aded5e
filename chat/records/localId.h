#pragma once

#include <string>

namespace chat {

std::string newLocalId();  // "1", "2" ...: never the same twice while the program runs

}  // namespace chat
