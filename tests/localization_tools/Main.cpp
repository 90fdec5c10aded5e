#include "localization_tools/Main.h"

#include <gmock/gmock.h>

#include "engine/Rig.h"
#include "packages/vuxel/Element.h"
#include "site/Site.h"

namespace {

using engine::KvrEntry;
using engine::LocalizationTable;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

const std::map<std::string, std::string> NEWER = {{"LocalizationToolsPluginV2Enabled", "true"}};

// The authoring tool with a published game open. It shows the windows of the plug-in without any decoration.
class Tool {
 public:
  explicit Tool(std::map<std::string, std::string> settings = {})
      : rig({.viewport = {400, 600}, .settings = std::move(settings), .site = site.responder()}) {
    host.userId = 1001;
    rig.host().game.universeId.set("3001");
    layer->setParent(&rig.engine().root());
  }
  void start() {
    plugin = localization_tools::Main();
    show();
    if (engine::ToolButton* const tools = button("Tools")) tools->clicked.fire();
    show();
  }
  void show() {
    rig.settle();
    for (const engine::ToolWindow* const window : host.windows()) {
      window->content->setParent(window->enabled.get() ? layer.get() : nullptr);
    }
    rig.settle();
  }
  void tap(const std::string& text) {
    const ObjectRef found = rig.findText(text);
    ASSERT_TRUE(found) << text << " is not in " << testing::PrintToString(texts());
    rig.tap(*found);
    show();
  }
  std::vector<std::string> texts() const {
    std::vector<std::string> texts;
    for (const Rig::Shown& shown : rig.dump()) {
      if (!shown.text.empty()) texts.push_back(shown.text);
    }
    return texts;
  }
  engine::ToolButton* button(const std::string& name) {
    for (const auto& button : host.toolbars().at(0)->buttons) {
      if (button->name == name) return button.get();
    }
    return nullptr;
  }
  std::vector<std::string> reported() {  // since last asked: the event, its button and its status
    std::vector<std::string> lines;
    for (; _told < rig.analytics().size(); ++_told) {
      auto entry = rig.analytics()[_told];
      lines.push_back(entry.name + " " + entry.fields["btnName"] + " " + entry.fields["status"]);
    }
    return lines;
  }

  site::Site site;
  Rig rig;
  engine::ToolHost& host = rig.host().tool;
  ObjectRef layer = create(vuxel::ScreenLayer, {Name = "Tool"});
  std::shared_ptr<void> plugin;

 private:
  std::size_t _told = 0;
};

Shared<LocalizationTable> tableOf(std::vector<KvrEntry> entries) {
  return share(LocalizationTable{std::move(entries)});
}

TEST(LocalizationTools, ItsToolbarButtonShowsAndHidesTheWindow) {
  Tool tool;
  tool.plugin = localization_tools::Main();
  EXPECT_TRUE(tool.button("Export")->enabled.get());
  EXPECT_FALSE(tool.button("Tools"));  // before the languages have come
  tool.rig.settle();
  engine::ToolButton& button = *tool.button("Tools");
  engine::ToolWindow& window = *tool.host.windows().at(0);
  EXPECT_FALSE(button.active.get());
  button.clicked.fire();
  EXPECT_TRUE(window.enabled.get());
  EXPECT_TRUE(button.active.get());
  EXPECT_THAT(tool.reported(), ElementsAre("toolOpened  ", "buttonPressed tools open"));
  EXPECT_EQ(tool.rig.analytics()[0].fields.at("method"), "1");
  EXPECT_EQ(tool.rig.analytics()[0].fields.at("uid"), "1001");
  EXPECT_EQ(tool.rig.analytics()[0].fields.at("gameId"), "3001");
  window.enabled.set(false);  // by its own control
  EXPECT_FALSE(button.active.get());
  EXPECT_THAT(tool.reported(), IsEmpty());
  EXPECT_FALSE(window.content->children().empty());
  window.removed.fire();
  EXPECT_TRUE(window.content->children().empty());
}

TEST(LocalizationTools, WhileAGameIsPlayedItOffersNothing) {
  Tool tool;
  tool.host.isEditMode = false;
  tool.start();
  for (const auto& button : tool.host.toolbars().at(0)->buttons) EXPECT_FALSE(button->enabled.get()) << button->name;
  EXPECT_TRUE(tool.button("Tools"));
  EXPECT_THAT(tool.host.windows(), IsEmpty());
  EXPECT_THAT(tool.rig.requests(), IsEmpty());
}

TEST(LocalizationTools, WithoutTheLanguagesThereIsNoWindow) {
  Tool tool(NEWER);
  tool.rig.fail("GET", "*/v1/locales");
  tool.start();
  EXPECT_FALSE(tool.button("Tools"));
  EXPECT_THAT(
      tool.rig.warnings(),
      ElementsAre(HasSubstr("Unhandled promise rejection:\n\nFailed to request list of all supported languages\n\n")));
}

TEST(LocalizationTools, ATableIsUpdatedAfterTheCreatorHasSeenWhatChanges) {
  Tool tool(NEWER);
  tool.start();
  tool.host.prompts.openCsv = [] {
    return Promise<Shared<LocalizationTable>>::resolve(tableOf({{"Menu.Play",
                                                                 "Play",
                                                                 "",
                                                                 "The large button of the main menu",
                                                                 {{"de", "Los!"}, {"fr", "Jouer"}, {"xx", "?"}}}}));
  };
  tool.tap("Update");
  EXPECT_EQ(tool.texts().back(), "Confirm");
  for (const char* line :
       {"Total rows: 1", "Total translations: 2", "Languages: de, fr", "Invalid columns: xx", "Add entries:  0",
        "Add translations:  1", "Change translations:  1", "Add languages: fr", "Upload patch?"}) {
    EXPECT_THAT(tool.texts(), Contains(line));
  }
  EXPECT_THAT(tool.texts(), Not(Contains(HasSubstr("Delete"))));
  EXPECT_THAT(tool.texts(), Contains("Confirm upload..."));
  tool.rig.key(KeyCode::Return);  // the old text would be gone
  tool.show();
  EXPECT_THAT(tool.texts(), Contains("Confirm upload..."));
  tool.tap("Confirm");
  EXPECT_THAT(tool.texts(), Contains("Upload complete"));
  EXPECT_THAT(tool.texts(), Not(Contains("Confirm")));
  EXPECT_TRUE(tool.rig.requests().back().url.ends_with("3001/assets-generation-request"));
  EXPECT_THAT(tool.reported(), Contains("logLocalizationPerfStats update "));

  tool.host.prompts.openCsv = [] {
    return Promise<Shared<LocalizationTable>>::resolve(tableOf({{"Menu.New", "New", "", "", {{"de", "Neu"}}}}));
  };
  tool.tap("Update");
  tool.rig.key(KeyCode::Return);  // only adds
  tool.show();
  EXPECT_THAT(tool.texts(), Contains("Upload complete"));

  Shared<LocalizationTable> saved;
  tool.host.prompts.saveCsv = [&](const Shared<LocalizationTable>& table) {
    saved = table;
    return Promise<Done>();
  };
  tool.tap("Download");
  EXPECT_THAT(tool.texts(), Contains("Table written to file"));
  ASSERT_TRUE(saved);
  EXPECT_EQ(saved->entries.size(), 5u);
  EXPECT_THAT(saved->entries, Contains(KvrEntry{"Menu.Play",
                                                "Play",
                                                "",
                                                "The large button of the main menu",
                                                {{"de", "Los!"}, {"es", "Jugar"}, {"fr", "Jouer"}}}));
}

TEST(LocalizationTools, AClosedDialogUploadsNothing) {
  Tool tool(NEWER);
  tool.start();
  tool.host.prompts.openCsv = [] { return Promise<Shared<LocalizationTable>>::resolve(tableOf({})); };
  EXPECT_THAT(tool.texts(), Not(Contains("Replace")));
  tool.tap("Advanced");
  const auto close = [&] { tool.host.windows().back()->enabled.set(false); };
  for (const bool isClosed : {true, false}) {
    tool.tap("Replace");
    const std::vector<std::string> texts = tool.texts();
    const auto effects = std::ranges::find(texts, "This patch will:");
    ASSERT_LT(effects, std::ranges::find(texts, "Total rows: none"));
    EXPECT_EQ(*std::next(effects), "Delete entries:  4");
    tool.rig.key(KeyCode::Return);  // deletes nothing
    tool.show();
    isClosed ? close() : tool.tap("Cancel");
    tool.show();
    EXPECT_THAT(tool.texts(), Contains("Upload canceled"));
    EXPECT_EQ(tool.host.windows().size(), 1u);
  }
  for (const engine::WebRequest& request : tool.rig.requests()) EXPECT_NE(request.method, "PATCH");
}

TEST(LocalizationTools, KnowsWhetherTheOpenGamesTableCanBeEdited) {
  Tool tool(NEWER);
  const auto release =
      tool.rig.hold("GET", "*/games/3001/current-user/roles", httpReply(200, R"({"data": ["owner"]})"));
  const std::string unavailable = "Publish this place to upload a table";
  tool.start();
  EXPECT_THAT(tool.texts(), Not(Contains("Download")));
  EXPECT_THAT(tool.texts(), Not(Contains(unavailable)));
  tool.rig.host().game.universeId.set("0");
  tool.show();
  EXPECT_THAT(tool.texts(), Contains(unavailable));
  release();  // the answer for the game that was open before
  tool.show();
  EXPECT_THAT(tool.texts(), Contains(unavailable));
  tool.rig.host().game.universeId.set("3001");
  tool.show();
  EXPECT_THAT(tool.texts(), Contains("Download"));
}

TEST(LocalizationTools, AsksAgainForALostAnswerWhenItIsShown) {
  Tool tool(NEWER);
  tool.rig.answer("GET", "*/current-user/roles", {httpReply(HttpProblem::ConnectFail)}, 1);
  tool.plugin = localization_tools::Main();
  tool.show();
  tool.button("Tools")->clicked.fire();
  tool.show();
  EXPECT_THAT(tool.texts(), Contains("Download"));
}

TEST(LocalizationTools, ItsButtonsRestWhileAnOperationRuns) {
  Tool tool(NEWER);
  tool.start();
  std::optional<Resolver<Done>> saving;
  int prompts = 0;
  tool.host.prompts.saveCsv = [&](const Shared<LocalizationTable>&) {
    ++prompts;
    return Promise<Done>::create([&](Resolver<Done> resolver) { saving = std::move(resolver); });
  };
  const auto release = tool.rig.hold("GET", "*/entries?cursor=*", httpReply(200, R"({"data": []})"));
  tool.tap("Download");
  const double before = tool.rig.find("Spinner").get(Rotation);
  tool.rig.advance(0.1);
  EXPECT_GT(tool.rig.find("Spinner").get(Rotation), before);
  release();
  tool.show();
  EXPECT_THROW(tool.rig.find("Spinner"), Failure);
  tool.tap("Download");
  tool.tap("Update");
  EXPECT_EQ(prompts, 1);
  saving->reject(Failure("Disk full"));
  tool.show();
  EXPECT_THAT(tool.texts(), Contains("CSV write failed"));
  EXPECT_THAT(tool.rig.warnings(), ElementsAre("Disk full"));
  tool.tap("Download");
  EXPECT_EQ(prompts, 2);
}

TEST(LocalizationTools, ChoosesTheLanguageOfPlayMode) {
  Tool tool({{"UseForgewellLocaleForForceLocale", "false"}});
  tool.rig.host().locale.system = "de-de";
  tool.start();
  Live<std::string>& forced = tool.rig.host().locale.forced;
  EXPECT_EQ(forced.get(), "de-de");
  EXPECT_THAT(tool.texts(), Contains("Cloud table will fetch translations for German (de)"));
  tool.tap("German");
  EXPECT_THAT(tool.texts(), Contains("Chinese (Simplified)"));
  tool.tap("English");
  EXPECT_EQ(forced.get(), "en_us");
  EXPECT_THAT(tool.texts(), Contains("Cloud table will fetch translations for English (en)"));
  EXPECT_THAT(tool.texts(), Not(Contains("Chinese (Simplified)")));

  tool.tap("English");
  tool.rig.tap({390, 590});  // beside the list
  tool.show();
  EXPECT_THAT(tool.texts(), Not(Contains("Chinese (Simplified)")));
  forced.set("");
  tool.show();
  tool.tap("(Custom)");
  tool.rig.wheel({150, 150}, {0, -10});
  tool.show();
  tool.tap("(Custom)");
  tool.rig.type("fil-ph");
  tool.show();
  EXPECT_EQ(forced.get(), "");
  tool.rig.tap({390, 300});
  tool.show();
  EXPECT_EQ(forced.get(), "fil-ph");
  EXPECT_THAT(tool.texts(), Contains("(Custom)"));
  EXPECT_THAT(tool.texts(), Not(Contains(HasSubstr("Cloud table will"))));
}

TEST(LocalizationTools, DrivesThePlacesOwnTables) {
  Tool tool(NEWER);
  tool.start();
  tool.reported();
  tool.tap("Text Capture");
  EXPECT_TRUE(tool.host.capturesText.get());
  EXPECT_THAT(tool.texts(), Contains("Stop untranslated text capture"));
  tool.tap("Text Capture");
  EXPECT_THAT(tool.texts(), Contains("Start untranslated text capture"));
  tool.tap("Export");  // nobody answers the prompt
  tool.host.prompts.importTables = [] { return Promise<Done>::reject(Failure("odd")); };
  tool.tap("Import");
  tool.host.prompts.importTables = [] { return Promise<Done>(); };
  tool.tap("Import");
  EXPECT_THAT(tool.reported(), ElementsAre("buttonPressed textCapture start", "buttonPressed textCapture stop",
                                           "buttonPressed export canceled", "buttonPressed import error",
                                           "buttonPressed import success"));
  tool.rig.host().refusals.refuse("tool.userId");
  tool.tap("Import");
  EXPECT_THAT(tool.reported(), ElementsAre("LocalizationTools_ForgewellServiceCalledOutsideForgewell  ",
                                           "buttonPressed import success"));
  EXPECT_EQ(tool.rig.analytics().back().fields.at("uid"), "0");
}

TEST(LocalizationTools, FollowsTheToolsThemeAndLeavesNothingBehind) {
  Tool tool(NEWER);
  tool.start();
  tool.plugin.reset();
  tool.rig.settle();
  std::string page;
  const Connection opening = tool.host.pageOpened.connect([&](const std::string& url) { page = url; });
  const Engine::Living before = tool.rig.engine().living();
  tool.start();
  const Color light = tool.rig.findText("Download")->get(TextColor);
  tool.host.theme.set(engine::ToolTheme::Dark);
  tool.rig.settle();
  EXPECT_EQ(tool.rig.findText("Download")->get(TextColor), tool.host.color(engine::ToolColor::BrightText));
  EXPECT_NE(tool.rig.findText("Download")->get(TextColor), light);

  tool.rig.find("Configure").fire(Activated, Input());
  EXPECT_EQ(page, "https://www.kivora.example/localization/games/3001/configure");

  tool.host.prompts.openCsv = [] { return Promise<Shared<LocalizationTable>>::resolve(tableOf({})); };
  tool.tap("Update");
  EXPECT_EQ(tool.host.windows().size(), 2u);
  tool.plugin.reset();  // with its dialog open
  tool.rig.settle();
  EXPECT_THAT(tool.host.windows(), IsEmpty());
  EXPECT_EQ(tool.rig.engine().living(), before);
}

}  // namespace
