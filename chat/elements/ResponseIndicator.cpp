#include "chat/elements/ResponseIndicator.h"

#include "common/style/AppStyleProvider.h"
#include "widgets/loading/LoadingIndicator.h"

namespace chat {

using namespace vuxel;

Element WaitingSign() {
  return ImageLabel({buttonFill(theme().BackgroundUIDefault), Size = {118, 64}, At = HALF},
                    {{"Indicator", make<widgets::LoadingIndicator>({.attributes = {At = HALF}})}});
}

Element ResponseIndicator() {
  return Frame({Size = WHOLE, ZIndex = 3, BackgroundColor = theme().Overlay, Active = true},
               {{"Panel", WaitingSign()}});
}

}  // namespace chat
