#include "shell/elements/notice.h"

#include "shell/look/Look.h"

namespace shell {

using namespace vuxel;

Element notice(const std::string& words) {
  return Row({Gap = 12, MaxSize = Vector2(900, 44), At = {WHOLE, 0}, Position = {WHOLE, 20},
              VerticalAlignment = Align::Center},
             {{"Icon", ImageLabel({Image = "kvrasset://textures/ui/Shell/Icons/AlertIcon.png", Size = 40})},
              {"Text", TextLabel({look(type::DESCRIPTION, colors::TEXT), Text = words, Size = {0, 44},
                                  FitContent = Axis::X})}});
}

}  // namespace shell
