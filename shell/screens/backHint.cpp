#include "shell/screens/backHint.h"

#include "shell/look/Look.h"

namespace shell {

using namespace vuxel;

Element backHint(const std::string& words, const Attributes& attributes) {
  return Frame({Size = {800, 48}, attributes},
               {{"Icon", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/BackIcon@1080.png", Size = 48})},
                {"Text", TextLabel({look(type::BUTTON, colors::TEXT), TextXAlignment = Align::Start, Text = words,
                                    TextEllipsis = true, Position = {56, 0}, Size = {WHOLE - 56, 48}})}});
}

}  // namespace shell
