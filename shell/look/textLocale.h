#pragma once

#include <string>
#include <string_view>

namespace shell {

// The language of the shell's texts on a console that speaks `locale`.
std::string textLocale(std::string_view locale);

}  // namespace shell
