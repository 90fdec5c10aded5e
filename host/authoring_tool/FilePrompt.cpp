#include "host/authoring_tool/FilePrompt.h"

#include <algorithm>
#include <filesystem>
#include <vector>

#include "base/Text.h"
#include "engine/Engine.h"
#include "engine/host/ToolHost.h"
#include "engine/input/Input.h"
#include "localization_tools/ShowDialog.h"
#include "localization_tools/controls/Button.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/theming/Theme.h"

namespace host {

using namespace vuxel;

namespace {

using namespace localization_tools;
namespace files = std::filesystem;

bool isCsv(const files::path& file) { return lowered(file.extension().string()) == ".csv"; }

std::string withExtension(std::string name) { return isCsv(name) ? name : name + ".csv"; }

bool exists(const std::string& file) {
  std::error_code unreadable;
  return files::exists(file, unreadable);
}

struct Folder {
  std::string path;
  std::vector<std::string> files;
  std::string trouble;  // why there are none
};

Folder openFolder() {
  Folder folder;
  try {
    folder.path = files::current_path().string();
    for (const files::directory_entry& file : files::directory_iterator(folder.path)) {
      std::error_code unreadable;
      if (isCsv(file) && file.is_regular_file(unreadable)) folder.files.push_back(file.path().filename());
    }
    if (folder.files.empty()) folder.trouble = "There is no CSV file here.";
  } catch (const files::filesystem_error&) {
    folder.trouble = "This folder cannot be read.";
  }
  std::sort(folder.files.begin(), folder.files.end());
  return folder;
}

struct ContentProps {
  FilePrompt prompt = {};
  Callback<void(const std::string&)> choose = {};
  Callback<void()> cancel = {};
  bool operator==(const ContentProps& other) const { return choose == other.choose; }
};

struct ContentState {
  std::string name;
  bool operator==(const ContentState&) const = default;
};

class FileDialog final : public Component<ContentProps, ContentState> {
  void init() override {
    state.name = props.prompt.name;
    listen(engine::current().input().began, [this](const Input& input, bool isTaken) {
      if (input.key == KeyCode::Return && !isTaken) enter();
    });
  }

  Element render() override {
    constexpr double ROW = 24;
    Children rows;
    for (const std::string& file : _folder.files) {
      const bool isChosen = file == state.name;
      rows.push_back({file, TextButton({Size = {WHOLE, ROW},
                                        BackgroundColor = isChosen ? theme().Pressed : theme().InputFieldBackground,
                                        Activated = [this, file] { setName(file); }},
                                       {{"Name", Label(file, {Size = {WHOLE - 12, WHOLE}, Position = {6, 0}})}})});
    }
    if (rows.empty()) {
      rows.push_back({"None", Label(_folder.trouble, {Size = {WHOLE, ROW}, TextColor = theme().DimmedText,
                                                      TextXAlignment = Align::Center})});
    }
    const Element list =
        ScrollingFrame({Size = {WHOLE, WHOLE - 100}, BackgroundColor = theme().InputFieldBackground,
                        BorderColor = theme().Border, ScrollBarThickness = 8.0, ScrollBarColor = theme().ScrollBar,
                        ScrollAxis = Axis::Y, FitCanvas = Axis::Y, Layout = Arrange::List},
                       std::move(rows));
    const Element name =
        TextBox({Text = state.name, TextSize = 12, TextColor = theme().BrightText, PlaceholderText = "File name",
                 PlaceholderColor = theme().DimmedText, TextXAlignment = Align::Start, ClearTextOnFocus = false,
                 Size = WHOLE, changed(Text) = [this](const Object& box) { setName(box.get(Text)); },
                 LostFocus =
                     [this](bool isEntered, const Input*) {
                       if (isEntered) enter();
                     }});
    const Element nameField = Frame({Size = {WHOLE, 26}, BackgroundColor = theme().InputFieldBackground,
                                     BorderColor = theme().Border, Padding = {6, 0}},
                                    {{"Name", name}});
    const bool isNamed = !state.name.empty();
    const Element buttons =
        Row({Gap = 8, Size = {WHOLE, 30}, HorizontalAlignment = Align::End},
            {{"Cancel", make<Button>({.text = "Cancel", .size = {90, 30}, .onClick = props.cancel})},
             {"Choose", make<Button>({.text = replaces() ? "Replace" : props.prompt.action,
                                      .size = {90, 30},
                                      .disabled = !isNamed,
                                      .onClick = [this] { choose(); }})}});
    return Column(
        {Gap = 8, Size = WHOLE, BackgroundColor = theme().MainBackground, Padding = {12, 8, 12, 12}},
        {{"Folder", Label(_folder.path, {Size = {WHOLE, 20}, TextEllipsis = true, TextColor = theme().DimmedText})},
         {"Files", list},
         {"Name", nameField},
         {"Buttons", buttons}});
  }

  bool replaces() const { return props.prompt.isSaving && !state.name.empty() && exists(withExtension(state.name)); }
  void enter() {
    if (!replaces()) choose();  // an existing file is given up by its button only
  }
  void choose() {
    if (!state.name.empty()) props.choose(state.name);
  }
  void setName(const std::string& name) { setState(&ContentState::name, name); }

  const Folder _folder = openFolder();
};

}  // namespace

Promise<std::string> askForFile(FilePrompt prompt) {
  const auto chosen = std::make_shared<std::string>();
  try {
    co_await ShowDialog(prompt.title, {380, 340}, [prompt, chosen](Callback<void()> okay, Callback<void()> cancel) {
      const auto choose = [chosen, okay](const std::string& name) {
        *chosen = name;
        okay();
      };
      return make<FileDialog>({prompt, choose, std::move(cancel)});
    });
  } catch (const Failure&) {
    throw Failure(engine::ToolHost::NO_FILE_SELECTED);
  }
  co_return prompt.isSaving || !exists(*chosen) ? withExtension(*chosen) : *chosen;
}

}  // namespace host
