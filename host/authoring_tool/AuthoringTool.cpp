#include "host/authoring_tool/AuthoringTool.h"

#include "base/Folders.h"
#include "base/Text.h"
#include "engine/Background.h"
#include "engine/Engine.h"
#include "engine/Host.h"
#include "host/authoring_tool/Csv.h"
#include "host/authoring_tool/FilePrompt.h"
#include "host/authoring_tool/Output.h"
#include "host/authoring_tool/ToolWindowFrame.h"
#include "host/authoring_tool/ToolbarButton.h"
#include "localization_tools/Main.h"
#include "localization_tools/controls/Button.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"
#include "packages/vuxel/Tree.h"

namespace host {

using namespace vuxel;

namespace {

using namespace localization_tools;
using Table = Shared<engine::LocalizationTable>;

Promise<Table> readTable(std::string file) {
  return engine::inBackground([file] { return share(readCsv(readFile(file))); });
}

Promise<Done> writeTable(std::string file, Table table) {
  return engine::inBackground([file, table] {
    writeFile(file, writeCsv(*table));
    return Done{};
  });
}

struct Place {
  const char* id;
  const char* gameId;  // "0": never published
  const char* name;
  const char* about;
};
constexpr Place PLACES[] = {{"2001", "3001", "Lighthouse Keepers", "Published; you translate it"},
                            {"2002", "3002", "Rally Ridge", "Published by somebody else"},
                            {"0", "0", "New place", "Not published yet"}};

struct ToolProps {
  bool operator==(const ToolProps&) const = default;
};

struct ToolState {
  const Place* place = PLACES;
  Table embeddedTable = share(engine::LocalizationTable{
      {{"Sign.Pier", "Mind the gap", "Workspace/Pier/Sign", "", {{"de", "Vorsicht, Stufe"}}}}});
  std::string page;     // opened in the browser
  std::string tooltip;  // of what the pointer is over
  bool operator==(const ToolState&) const = default;
};

class AuthoringTool final : public Component<ToolProps, ToolState> {
  void init() override {
    _host.game.placeId.set(state.place->id);
    _host.game.universeId.set(state.place->gameId);
    engine::ToolHost::Prompts& prompts = _tool.prompts;
    prompts.openCsv = [this] { return openCsv(); };
    prompts.saveCsv = [this](Table table) { return saveCsv(std::move(table)); };
    prompts.exportTables = [this] { return told(exportTables()); };
    prompts.importTables = [this] { return told(importTables()); };
    listen(_tool.pageOpened, [this](const std::string& url) { setState(&ToolState::page, url); });
    const auto again = [this] { renderAgain(); };
    listen(_tool.changed, again);
    listen(_tool.capturesText.changed, again);
    listen(_host.locale.forced.changed, again);
  }
  void willUnmount() override { _tool.prompts = {}; }

  Promise<Table> openCsv() {
    const std::string file = co_await askForFile({.title = "Open CSV File", .action = "Open"});
    co_return co_await readTable(file);
  }
  Promise<Done> saveCsv(Table table) {
    const std::string file = co_await askForFile(
        {.title = "Save CSV File", .action = "Save", .name = "LocalizationTable.csv", .isSaving = true});
    co_return co_await writeTable(file, table);
  }
  Promise<Done> exportTables() {
    const std::string file = co_await askForFile(
        {.title = "Export Localization Table", .action = "Export", .name = "EmbeddedTable.csv", .isSaving = true});
    co_await writeTable(file, state.embeddedTable);
    engine::current().print("Exported to " + file);
    co_return Done{};
  }
  Promise<Done> importTables() {
    const std::string file = co_await askForFile({.title = "Import Localization Table", .action = "Import"});
    const Table table = co_await readTable(file);
    setState(&ToolState::embeddedTable, table);
    engine::current().print("Imported from " + file);
    co_return Done{};
  }

  Promise<Done> told(Promise<Done> prompt) {  // the plug-in says nothing of these two
    try {
      co_return co_await prompt;
    } catch (const Failure& failure) {
      if (failure.what() != std::string(engine::ToolHost::NO_FILE_SELECTED)) engine::current().warn(failure.what());
      throw;
    }
  }

  void open(const Place& place) {
    _host.game.placeId.set(place.id);
    _host.game.universeId.set(place.gameId);
    setState(&ToolState::place, &place);
  }

  Element render() override {
    constexpr double RIBBON = 78;
    constexpr double STATUS = 22;
    constexpr double OUTPUT = 124;
    Children windows;
    Children dialogs;
    for (engine::ToolWindow* const window : _tool.windows()) {
      const Element frame = ToolWindowFrame(*window);
      const std::string key = window->id + std::to_string(window->number);
      if (!window->isModal) {
        windows.push_back({key, frame});
      } else {
        dialogs.push_back(
            {key, TextButton({Size = WHOLE, BackgroundColor = Color(), BackgroundTransparency = 0.6, PressTint = false},
                             {{"Window", frame}})});
      }
    }
    windows.push_back({"Editor", Column({Size = {WHOLE - dockedWidth(), WHOLE}, PaddingLeft = 1},
                                        {{"Place", renderPlace(OUTPUT)}, {"Output", Output(OUTPUT)}})});
    const Element main =
        Column({Size = WHOLE}, {{"Ribbon", renderRibbon(RIBBON)},
                                {"Windows", Row({Size = {WHOLE, WHOLE - (RIBBON + STATUS)}}, std::move(windows))},
                                {"Status", renderStatus(STATUS)}});
    Children layers = {{"Main", main}};
    layers.insert(layers.end(), dialogs.begin(), dialogs.end());
    return Frame({Size = WHOLE, BackgroundColor = theme().ScrollBarBackground}, std::move(layers));
  }

  Element renderRibbon(double height) {
    Children groups;
    for (const auto& toolbar : _tool.toolbars()) {
      Children buttons;
      for (const auto& button : toolbar->buttons) {
        buttons.push_back({button->name, make<ToolbarButton>({button.get(), _explain})});
      }
      groups.push_back(
          {toolbar->name,
           Column({Size = {84 * std::max<double>(1, buttons.size()), WHOLE}},
                  {{"Buttons", Row({Size = {WHOLE, WHOLE - 16}}, std::move(buttons))},
                   {"Name", Label(toolbar->name, {Size = {WHOLE, 16}, TextSize = 10, TextColor = theme().DimmedText,
                                                  TextXAlignment = Align::Center})}})});
    }
    const bool isLight = _tool.theme.get() == engine::ToolTheme::Light;
    const Element themeButton = make<localization_tools::Button>(
        {.text = isLight ? "Dark theme" : "Light theme", .size = {100, 28}, .onClick = [this, isLight] {
           _tool.theme.set(isLight ? engine::ToolTheme::Dark : engine::ToolTheme::Light);
         }});
    return Frame(
        {Size = {WHOLE, height}, BackgroundColor = theme().RibbonTab, BorderColor = theme().Border},
        {{"Toolbars", Row({Gap = 8, Size = {WHOLE - 130, WHOLE}, Padding = {8, 4, 0, 0}}, std::move(groups))},
         {"Theme", Frame({Size = {100, 28}, Position = {WHOLE - 112, HALF - 14}}, {{"Button", themeButton}})}});
  }

  double dockedWidth() const {
    double width = 0;
    for (const engine::ToolWindow* const window : _tool.windows()) {
      if (!window->isModal && window->enabled.get()) width += DOCK_WIDTH;
    }
    return width;
  }

  // Stands for the editor: which place is open, and what the plug-in has done to it.
  Element renderPlace(double heightBelow) {
    const auto fact = [](const std::string& name, const std::string& value) {
      return Row({Size = {WHOLE, 22}}, {{"Name", Label(name, {Size = {170, 22}, TextColor = theme().DimmedText})},
                                        {"Value", Label(value, {Size = {WHOLE - 170, WHOLE}, TextEllipsis = true})}});
    };
    const std::size_t rows = state.embeddedTable->entries.size();
    const std::string forced = _host.locale.forced.get();
    Children places;
    for (const Place& place : PLACES) {
      places.push_back({place.name, make<localization_tools::Button>({.text = place.name,
                                                                      .size = {124, 30},
                                                                      .disabled = &place == state.place,
                                                                      .onClick = [this, &place] { open(place); }})});
    }
    return Column(
        {Gap = 6, Size = {WHOLE, WHOLE - heightBelow}, Padding = {32, 28, 32, 0}},
        {{"Title", Label(state.place->name, {Size = {WHOLE, 30}, TextSize = 22})},
         {"About", Label(state.place->about, {Size = {WHOLE, 26}, TextColor = theme().DimmedText})},
         {"Places", Row({Gap = 8, Size = {WHOLE, 44}}, std::move(places))},
         {"Locale", fact("Language in play mode", forced.empty() ? "not forced" : forced)},
         {"Table", fact("Embedded table", std::to_string(rows) + (rows == 1 ? " row" : " rows"))},
         {"Capture", fact("Untranslated text", _tool.capturesText.get() ? "is being captured" : "is not captured")},
         {"Page", fact("Browser", state.page.empty() ? "closed" : state.page)}});
  }

  Element renderStatus(double height) {
    return Frame({Size = {WHOLE, height}, BackgroundColor = theme().RibbonTab, BorderColor = theme().Border},
                 {{"Tooltip", Label(state.tooltip, {Size = {WHOLE - 16, WHOLE}, Position = {8, 0}, TextSize = 11})}});
  }

  engine::Host& _host = engine::current().host();
  engine::ToolHost& _tool = _host.tool;
  const Callback<void(const std::string&)> _explain = [this](const std::string& tooltip) {
    setState(&ToolState::tooltip, tooltip);
  };
};

struct Running {
  std::unique_ptr<Tree> tool;
  std::shared_ptr<void> plugin;
};

}  // namespace

std::shared_ptr<void> startAuthoringTool(Engine& engine) {
  engine::Host& host = engine.host();
  host.tool.locale = host.locale.current.get();
  host.tool.userId = toNumber<std::int64_t>(host.players.local.get().value_or(engine::LocalPlayer()).id).value_or(0);
  const ObjectRef layer = create(ScreenLayer, {Name = "AuthoringTool"});
  layer->setParent(&engine.root());
  const auto running = std::make_shared<Running>();
  running->tool = std::make_unique<Tree>(ForgewellThemeProvider(make<AuthoringTool>({})), layer, "Tool");
  running->plugin = localization_tools::Main();
  return running;
}

}  // namespace host
