#include "shell/elements/noConnection.h"

#include "common/http/RetryPause.h"
#include "common/localization/LocalizationProvider.h"
#include "shell/look/Look.h"
#include "shell/look/sounds.h"

namespace shell {

using namespace vuxel;

Element noConnection() {
  const auto retry = [] {
    play(Sound::ButtonPress);
    tryAgainNow();
  };
  return ImageButton({Size = {1000, 180}, At = HALF, PressTint = false, selectable(), Activated = retry},
                     {{"Words", TextLabel({look(type::TEXT, colors::TEXT), TextWrap = true, Padding = {20, 0},
                                           Text = text("Shell.WebServerConnectFailPhrase"), Size = WHOLE})}});
}

}  // namespace shell
