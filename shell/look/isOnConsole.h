#pragma once

namespace shell {

bool isOnConsole();  // else the shell is only looked at, on the machine on which it is made

}  // namespace shell
