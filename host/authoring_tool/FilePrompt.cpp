#include "host/authoring_tool/FilePrompt.h"

#include <algorithm>
#include <filesystem>
#include <vector>

#include "base/Text.h"
#include "engine/host/ToolHost.h"
#include "localization_tools/ShowDialog.h"
#include "localization_tools/controls/Button.h"
#include "localization_tools/controls/Layout.h"
#include "localization_tools/theming/Theme.h"

namespace host {

namespace {

using namespace localization_tools;
namespace files = std::filesystem;

std::vector<std::string> csvFiles() {
  std::vector<std::string> names;
  std::error_code unreadable;  // an empty list then
  for (const files::directory_entry& file : files::directory_iterator(files::current_path(unreadable), unreadable)) {
    if (lowered(file.path().extension().string()) == ".csv" && file.is_regular_file(unreadable))
      names.push_back(file.path().filename());
  }
  std::sort(names.begin(), names.end());
  return names;
}

std::string withExtension(std::string name) { return files::path(name).has_extension() ? name : name + ".csv"; }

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

class Content final : public vuxel::Component<ContentProps, ContentState> {
  void init() override { state.name = props.prompt.name; }

  Element render() override {
    constexpr double ROW = 24;
    Children rows;
    for (const std::string& file : _files) {
      const bool isChosen = file == state.name;
      rows.push_back(
          {file, vuxel::TextButton({Size = Length2(1, 0, 0, ROW),
                                    BackgroundColor = isChosen ? theme().Pressed : theme().InputFieldBackground,
                                    BorderSizePixel = 0, Activated = [this, file] { setName(file); }},
                                   {{"Name", Label(file, {Size = Length2(1, -12, 1, 0), Position = pixels(6, 0)})}})});
    }
    if (rows.empty()) {
      rows.push_back(
          {"None", Label("There is no CSV file here.", {Size = Length2(1, 0, 0, ROW), TextColor = theme().DimmedText,
                                                        TextXAlignment = Align::Center})});
    }
    const Element list = vuxel::ScrollingFrame(
        {Size = Length2(1, 0, 1, -100), BackgroundColor = theme().InputFieldBackground, BorderColor = theme().Border,
         ScrollBarThickness = 8.0, ScrollBarColor = theme().ScrollBar, ScrollAxis = Axis::Y, FitCanvas = Axis::Y,
         Layout = Arrange::List},
        std::move(rows));
    const Element name = vuxel::TextBox(
        {Text = state.name, TextSize = 12, TextColor = theme().BrightText, PlaceholderText = "File name",
         PlaceholderColor = theme().DimmedText, TextXAlignment = Align::Start, ClearTextOnFocus = false,
         Size = Length2(1, 0, 1, 0), bare(), changed(Text) = [this](const Object& box) { setName(box.get(Text)); },
         LostFocus =
             [this](bool isEntered, const Input*) {
               if (isEntered && !replaces()) choose();  // an existing file is given up by its button only
             }});
    const Element nameField =
        vuxel::Frame({Size = Length2(1, 0, 0, 26), BackgroundColor = theme().InputFieldBackground,
                      BorderColor = theme().Border, PaddingLeft = pixels(6), PaddingRight = pixels(6)},
                     {{"Name", name}});
    const bool isNamed = !state.name.empty();
    const Element buttons =
        Row(8, {Size = Length2(1, 0, 0, 30), HorizontalAlignment = Align::End},
            {{"Cancel", vuxel::make<Button>({.Text = "Cancel", .Size = pixels(90, 30), .OnClick = props.cancel})},
             {"Choose", vuxel::make<Button>({.Text = replaces() ? "Replace" : props.prompt.action,
                                             .Size = pixels(90, 30),
                                             .Disabled = !isNamed,
                                             .OnClick = [this] { choose(); }})}});
    return Column(
        8,
        {Size = Length2(1, 0, 1, 0), BackgroundTransparency = 0.0, BackgroundColor = theme().MainBackground,
         PaddingLeft = pixels(12), PaddingTop = pixels(8), PaddingRight = pixels(12), PaddingBottom = pixels(12)},
        {{"Folder", Label(files::current_path().string(),
                          {Size = Length2(1, 0, 0, 20), TextEllipsis = true, TextColor = theme().DimmedText})},
         {"Files", list},
         {"Name", nameField},
         {"Buttons", buttons}});
  }

  bool replaces() const {
    return props.prompt.isSaving && !state.name.empty() && files::exists(withExtension(state.name));
  }
  void choose() {
    if (!state.name.empty()) props.choose(state.name);
  }
  void setName(const std::string& name) {
    setState([&](ContentState& next) { next.name = name; });
  }

  const std::vector<std::string> _files = csvFiles();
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
      return vuxel::make<Content>({prompt, choose, std::move(cancel)});
    });
  } catch (const Failure&) {
    throw Failure(engine::ToolHost::NO_FILE_SELECTED);
  }
  co_return prompt.isSaving ? withExtension(*chosen) : *chosen;
}

}  // namespace host
