#include "shell/elements/noConnection.h"

#include "common/http/RetryPause.h"
#include "common/localization/LocalizationProvider.h"
#include "shell/elements/Spinner.h"
#include "shell/look/Look.h"
#include "shell/look/sounds.h"

namespace shell {

using namespace vuxel;

namespace {

Attributes connectionBox() { return {Size = {1000, 180}, At = HALF, PressTint = false, selectable()}; }

}  // namespace

Element noConnection() {
  const auto retry = [] {
    play(Sound::ButtonPress);
    tryAgainNow();
  };
  return ImageButton({connectionBox(), Activated = retry},
                     {{"Words", TextLabel({look(type::TEXT, colors::TEXT), TextWrap = true, Padding = {20, 0},
                                           Text = text("Shell.WebServerConnectFailPhrase"), Size = WHOLE})}});
}

Element connecting() { return ImageButton(connectionBox(), {{"Spinner", make<Spinner>({})}}); }

}  // namespace shell
