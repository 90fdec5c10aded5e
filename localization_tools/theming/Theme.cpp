#include "localization_tools/theming/Theme.h"

#include "engine/Engine.h"
#include "engine/Host.h"
#include "packages/vuxel/Component.h"

namespace localization_tools {

using namespace vuxel;

namespace {

struct ProviderProps {
  Element content = {};
  bool operator==(const ProviderProps&) const = default;
};

struct ProviderState {
  Theme theme;
  bool operator==(const ProviderState&) const = default;
};

class Provider final : public Component<ProviderProps, ProviderState> {
  void init() override {
    engine::ToolHost& tool = engine::current().host().tool;
    state.theme = ForgewellTheme(tool);
    listen(tool.theme.changed, [this, &tool] { setState(&ProviderState::theme, ForgewellTheme(tool)); });
  }
  Element render() override { return Provide(state.theme, {{"Content", props.content}}); }
};

}  // namespace

Theme ForgewellTheme(const engine::ToolHost& tool) {
  using enum engine::ToolColor;
  const Color background = tool.color(MainBackground);
  const double brightness = std::max({background.r, background.g, background.b});
  return {
      .BrightText = tool.color(BrightText),
      .DimmedText = tool.color(DimmedText),
      .WarningText = tool.color(WarningText),
      .ErrorText = tool.color(ErrorText),
      .LinkText = tool.color(LinkText),
      .MainButton = tool.color(MainButton),
      .RibbonTab = tool.color(RibbonTab),
      .Border = tool.color(Border),
      .MainBackground = background,
      .ScrollBar = tool.color(ScrollBar),
      .ScrollBarBackground = tool.color(ScrollBarBackground),
      .Hover = tool.color(Button, engine::ToolColorState::Hover),
      .Pressed = tool.color(Button, engine::ToolColorState::Pressed),
      .InputFieldBackground = tool.color(InputFieldBackground),
      .ProgressSpinnerImageUrl = brightness > 0.5 ? "kvrasset://textures/LightThemeLoadingCircle.png"
                                                  : "kvrasset://textures/DarkThemeLoadingCircle.png",
  };
}

Element ForgewellThemeProvider(Element content) { return make<Provider>({std::move(content)}); }

const Theme& theme() { return context<Theme>(); }

}  // namespace localization_tools
