#include "localization_tools/ShowDialog.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/theming/Theme.h"
#include "packages/vuxel/Tree.h"

namespace localization_tools {

using namespace vuxel;

Promise<Done> ShowDialog(std::string title, Vector2 size, RenderDialogContent renderContent) {
  engine::ToolHost& tool = engine::current().host().tool;
  // One after the other: a key would answer all that are open.
  while (std::ranges::any_of(tool.windows(), &engine::ToolWindow::isModal)) co_await tool.changed;
  const auto window = tool.modal(title, size);
  window->enabled.set(true);
  const auto answered = std::make_shared<Signal<bool>>();  // callbacks may outlive the dialog
  const Connection closing = window->enabled.changed.connect([answered] { answered->fire(false); });
  const Element content = renderContent([answered] { answered->fire(true); }, [answered] { answered->fire(false); });
  const Tree tree(ForgewellThemeProvider(content), window->content, title);
  const bool isOkay = co_await *answered;
  if (!isOkay) throw Failure("canceled");
  co_return Done{};
}

}  // namespace localization_tools
