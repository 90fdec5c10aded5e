#include "avatar/ten_foot/sounds.h"

#include <string>

#include "engine/Engine.h"
#include "engine/Host.h"

namespace avatar {

void play(std::string_view sound) {
  (void)engine::current().host().sounds.play({.address = "kvrasset://sounds/ui/Shell/" + std::string(sound) + ".mp3"});
}

}  // namespace avatar
