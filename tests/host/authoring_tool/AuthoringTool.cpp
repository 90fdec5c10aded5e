#include "host/authoring_tool/AuthoringTool.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "base/Folders.h"
#include "engine/Rig.h"
#include "site/Site.h"

namespace {

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

// The tool in a folder of its own.
class AuthoringTool : public testing::Test {
 protected:
  AuthoringTool() {
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder);
    std::filesystem::current_path(folder);
    rig.host().players.local.set(engine::LocalPlayer{"1001", "MiraStone", 0, false});
    running = host::startAuthoringTool(rig.engine());
    rig.settle();
  }
  ~AuthoringTool() override { std::filesystem::current_path(builtFile("")); }

  void tap(const std::string& text) {
    const ObjectRef found = rig.findText(text);
    ASSERT_TRUE(found) << text << " is not in " << testing::PrintToString(texts());
    rig.tap(*found);
    rig.settle();
  }
  std::vector<std::string> texts() const {
    std::vector<std::string> texts;
    for (const Rig::Shown& shown : rig.dump()) texts.push_back(shown.text);
    return texts;
  }

  const std::string folder = builtFile("authoring-tool-test");
  site::Site site;
  Rig rig{
      {.viewport = {1280, 720}, .settings = {{"LocalizationToolsPluginV2Enabled", "true"}}, .site = site.responder()}};
  std::shared_ptr<void> running;
};

TEST_F(AuthoringTool, ATableGoesToAFileIsEditedAndComesBack) {
  tap("Tools");
  tap("Download");
  EXPECT_THAT(texts(), Contains("There is no CSV file here."));
  tap("Save");
  EXPECT_THAT(texts(), Contains("Table written to file"));
  std::string csv = readFile("LocalizationTable.csv");
  EXPECT_THAT(csv, HasSubstr("Menu.Play,Play,,The large button of the main menu,Spielen,Jugar\r\n"));

  csv.replace(csv.find("Spielen"), 7, "Los");
  writeFile("LocalizationTable.csv", csv);
  tap("Update");
  tap("LocalizationTable.csv");
  tap("Open");
  EXPECT_THAT(texts(), Contains("Change translations:  1"));
  tap("Confirm");
  EXPECT_THAT(texts(), Contains("Upload complete"));

  writeFile("broken.csv", "Key\n\"");
  tap("Update");
  tap("broken.csv");
  tap("Open");
  EXPECT_THAT(texts(), Contains("CSV read failed"));
  EXPECT_THAT(rig.warnings(), Contains("Line 2 has a quotation mark without its other one"));
  tap("Download");
  tap("Cancel");
  EXPECT_THAT(texts(), Contains("Save CSV canceled"));
}

TEST_F(AuthoringTool, AReplaceTellsWhatAFileWouldChange) {
  const auto open = [&](const std::string& csv) {
    writeFile("table.csv", csv);
    tap("Replace");
    tap("table.csv");
    tap("Open");
  };
  tap("Tools");
  tap("Advanced");
  open("Source,Example,de\n\"The storm\nis coming.\",On the radio,\"Es\nkommt\"\n");
  tap("Confirm");
  EXPECT_THAT(texts(), Contains("Upload complete"));
  open("Source,de\r\n\"The storm\r\nis coming.\",\"Es\r\nkommt\"\r\n");
  EXPECT_THAT(texts(), Contains("Patch empty. Upload anyway?"));
  tap("Cancel");
  open("Source,Example,de\n\"The storm\nis coming.\",,\"Es\nkommt\"\n");
  EXPECT_THAT(texts(), Contains("Change examples:  1"));
  EXPECT_THAT(texts(), Contains("Upload patch?"));
  rig.key(KeyCode::Return);  // the example would be gone
  rig.settle();
  EXPECT_THAT(texts(), Contains("Upload patch?"));
}

TEST_F(AuthoringTool, ThePlacesOwnTableIsExportedAndImported) {
  tap("Tools");
  tap("Export");
  EXPECT_THAT(texts(), Contains("Export Localization Table"));
  rig.tap(*rig.findText("Export"));
  rig.settle();
  writeFile("EmbeddedTable.csv", readFile("EmbeddedTable.csv") + "Sign.Exit,Exit\r\n");
  tap("Import");
  tap("EmbeddedTable.csv");
  tap("Import");
  EXPECT_THAT(texts(), Contains("2 rows"));
  EXPECT_THAT(texts(), Contains("Imported from EmbeddedTable.csv"));
  writeFile("broken.csv", "");
  tap("Import");
  tap("broken.csv");
  tap("Import");
  EXPECT_THAT(texts(), Contains("The file is empty"));
  EXPECT_THAT(rig.warnings(), Contains("The file is empty"));
  EXPECT_THAT(texts(), Contains("2 rows"));
  tap("Import");
  const ObjectRef close = rig.findText("×");
  rig.tap(*close);
  rig.tap(*close);  // a double click: the window is gone, its frame still there
  rig.settle();
  EXPECT_THAT(texts(), Not(Contains("Import Localization Table")));
  tap("New place");
  EXPECT_THAT(texts(), Contains("Publish this place to upload a table"));
}

TEST_F(AuthoringTool, OneReturnAnswersOneDialog) {
  writeFile("new.csv", "Key,Source,de\nMenu.New,New,Neu\n");
  tap("Tools");
  tap("Update");
  tap("new.csv");
  rig.tap(*rig.findText("Open"));
  rig.step(0);
  tap("Export");  // while the patch is computed
  EXPECT_THAT(texts(), Contains("Export Localization Table"));
  EXPECT_THAT(texts(), Not(Contains("Upload patch?")));
  rig.key(KeyCode::Return);
  rig.settle();
  EXPECT_THAT(texts(), Contains("Exported to EmbeddedTable.csv"));
  EXPECT_THAT(texts(), Contains("Upload patch?"));
  rig.key(KeyCode::Return);
  rig.settle();
  EXPECT_THAT(texts(), Contains("Upload complete"));
}

TEST_F(AuthoringTool, APromptOpensOnceAndAnswersTheKeyboard) {
  const auto press = [&](KeyCode key) {
    rig.key(key);
    rig.settle();
  };
  const auto type = [&](const std::string& name) {
    Object& box = rig.find("Name/Name");
    rig.focus(box);
    box.set(Text = name);
    rig.settle();
  };
  tap("Tools");
  rig.tap(*rig.findText("Export"));
  tap("Export");
  EXPECT_THAT(texts(), Contains("Export Localization Table").Times(1));
  press(KeyCode::Escape);
  EXPECT_THAT(texts(), Not(Contains("Export Localization Table")));

  tap("Export");
  press(KeyCode::Return);
  EXPECT_THAT(texts(), Contains("Exported to EmbeddedTable.csv"));
  tap("Export");
  press(KeyCode::Return);  // an existing file is not given up so easily
  type("table.v2");
  press(KeyCode::Return);
  EXPECT_THAT(texts(), Contains("Exported to table.v2.csv"));
  tap("Import");
  type("table.v2");
  press(KeyCode::Return);
  EXPECT_THAT(texts(), Contains("Imported from table.v2.csv"));

  tap("Export");
  const std::string unreadable(300, 'x');  // the system refuses to look for such a name
  type(unreadable);
  press(KeyCode::Return);
  EXPECT_THAT(texts(), Contains("Cannot write " + unreadable + ".csv"));
}

}  // namespace
