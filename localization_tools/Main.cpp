#include "localization_tools/Main.h"

#include "common/configuration/Features.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "localization_tools/LocalizationTools.h"
#include "localization_tools/Reports.h"
#include "localization_tools/Unattended.h"
#include "localization_tools/embedded_table/EmbeddedTableInterface.h"
#include "localization_tools/game_table/GameTableMain.h"
#include "localization_tools/theming/Theme.h"
#include "packages/vuxel/Tree.h"

namespace localization_tools {

using namespace vuxel;

namespace {

class Plugin final : public Owner {
 public:
  Plugin() {
    engine::Locale& locale = engine::current().host().locale;
    locale.forced.set(flags::UseForgewellLocaleForForceLocale() ? _tool.locale : locale.system);

    if (!flags::LocalizationToolsPluginV2Enabled()) addEmbeddedTableButtons();
    if (!IsEdit()) {
      addToolsButton().enabled.set(false);
      return;
    }
    _window = _tool.dock("Localization", "Localization Tools");
    unattended(fillWindow());
  }

 private:
  engine::ToolButton& addToolsButton() {
    return _tool.addButton(*_toolbar, "Tools", "Hide/show the Localization Testing view",
                           "kvrasset://textures/localizationTestingIcon.png");
  }

  void addEmbeddedTableButtons() {
    const auto add = [this](const char* name, const char* tooltip, const std::string& image,
                            auto onClick) -> engine::ToolButton& {
      engine::ToolButton& button = _tool.addButton(*_toolbar, name, tooltip, image);
      button.enabled.set(IsEdit());
      listen(button.clicked, onClick);
      return button;
    };
    const Theme theme = ForgewellTheme(_tool);
    const Theme::OnOff image = theme.TextCaptureButtonImage;
    engine::ToolButton& capture =
        add("Text Capture", "Start untranslated text capture", _tool.capturesText.get() ? image.On : image.Off,
            [this] { _embeddedTables.ToggleTextScraperEnabled(); });
    listen(_tool.capturesText.changed,
           [this, image, &capture] { capture.icon.set(_tool.capturesText.get() ? image.On : image.Off); });
    add("Export", EXPORT_TOOLTIP, theme.ExportButtonImage, [this] { _embeddedTables.PromptExportToCSVs(); });
    add("Import", IMPORT_TOOLTIP, theme.ImportButtonImage, [this] { _embeddedTables.PromptImportFromCSVs(); });
  }

  Promise<Done> fillWindow() {
    const auto languages = co_await _gameTable.web.GetAllSupportedLanguages();
    const Element content =
        make<LocalizationTools>({.window = _window.get(), .allLanguagesInfo = share(languagesInfoOf(*languages))});
    _content = std::make_unique<Tree>(Provide(&_gameTable, {{"Theme", ForgewellThemeProvider(content)}}),
                                      _window->content, "LocalizationTools");
    listen(_window->removed, [this] { _content.reset(); });

    engine::ToolButton& button = addToolsButton();
    button.active.set(_window->enabled.get());
    listen(_window->enabled.changed, [this, &button] { button.active.set(_window->enabled.get()); });
    listen(button.clicked, [this] { toggleWindow(); });
    co_return Done{};
  }

  void toggleWindow() {
    const bool isOpening = !_window->enabled.get();
    _window->enabled.set(isOpening);
    const Reports reports(_tool.userId);
    if (isOpening) reports.toolOpened();
    reports.buttonPressed("tools", isOpening ? "open" : "closed");
  }

  engine::ToolHost& _tool = engine::current().host().tool;
  const std::shared_ptr<engine::Toolbar> _toolbar = _tool.toolbar("Localization");
  EmbeddedTableInterface _embeddedTables{[this] { return _tool.userId; }};
  GameTableMain _gameTable{_tool.userId};
  std::shared_ptr<engine::ToolWindow> _window;
  std::unique_ptr<Tree> _content;
};

}  // namespace

std::shared_ptr<void> Main() { return std::make_shared<Plugin>(); }

bool IsEdit() { return engine::current().host().tool.isEditMode; }

}  // namespace localization_tools
