#include "chat/elements/ListEntry.h"

#include "common/style/AppStyleProvider.h"

namespace chat {

using namespace vuxel;

Element ListEntry::render() {
  const Element shade = Frame({Size = WHOLE, BackgroundColor = theme().BackgroundOnPress});
  return ImageButton({_pointer.follow(), Size = {WHOLE, props.height}, BackgroundColor = props.background,
                      Activated = [this] { props.onActivated(); }},
                     {{"Content", Fragment(props.children)}, {"Pressed", _pointer.isPressed() ? shade : nothing}});
}

}  // namespace chat
