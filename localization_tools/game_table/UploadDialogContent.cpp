#include "localization_tools/game_table/UploadDialogContent.h"

#include "engine/Engine.h"
#include "engine/input/Input.h"
#include "localization_tools/controls/CounterLines.h"
#include "localization_tools/controls/Label.h"
#include "localization_tools/game_table/PatchInfo.h"
#include "localization_tools/theming/Theme.h"

namespace localization_tools {

using namespace vuxel;

namespace {

struct ContentProps {
  Shared<PatchInfo> patchInfo = {};
  Callback<void()> okay = {}, cancel = {};
  bool operator==(const ContentProps&) const = default;
};

Element line(std::string text, Color color) {  // as many as a long list of languages needs
  return Label(std::move(text), {Size = {WHOLE, 20}, FitContent = Axis::Y, MinSize = {0, 20}, PaddingTop = 3,
                                 PaddingBottom = 3, TextWrap = true, TextColor = color});
}

Element indented(Children lines) { return Column({Padding = {30, 5, 0, 0}}, std::move(lines)); }

class Content final : public Component<ContentProps> {
  void init() override {
    listen(engine::current().input().began, [this](const Input& input, bool isTaken) {
      // What is deleted or changed can't be had back: that takes the button.
      const PatchInfo& patch = *props.patchInfo;
      const bool loses = patch.numRemovedEntries + patch.numRemovedTranslations + patch.numChangedTranslations +
                             patch.numChangedExamples >
                         0;
      if (input.key == KeyCode::Return && !isTaken && !loses) props.okay();
    });
  }

  Element render() override {
    const PatchInfo& patch = *props.patchInfo;
    const bool isEmpty = patch.patch.entries.empty() && patch.summary.newLanguages.empty();
    const Element contains = Column({}, {{"Title", line("This patch contains:", theme().BrightText)},
                                         {"Lines", indented(fileLines(patch.summary))}});
    const Element will =
        Column({}, {{"Title", line("This patch will:", theme().BrightText)}, {"Lines", indented(effectLines(patch))}});
    const Element prompt = line(isEmpty ? "Patch empty. Upload anyway?" : "Upload patch?", theme().BrightText);
    const Element report =
        ScrollingFrame({Size = {WHOLE, WHOLE - (BUTTON_HEIGHT + GAP)}, ScrollAxis = Axis::Y, FitCanvas = Axis::Y,
                        ScrollBarThickness = 8.0, ScrollBarColor = theme().ScrollBar, Layout = Arrange::List},
                       // What a replace deletes is seen first, however long the list of the file's languages is.
                       {{"First", patch.includeDeletes ? will : contains},
                        {"Second", patch.includeDeletes ? contains : will},
                        {"Prompt", prompt}});
    const Element buttons = Row({Gap = GAP, Size = {WHOLE, BUTTON_HEIGHT}},
                                {{"Cancel", button("Cancel", theme().MainBackground, props.cancel)},
                                 {"Confirm", button("Confirm", theme().MainButton, props.okay)}});
    return Column({Gap = GAP, Size = WHOLE, BackgroundColor = theme().MainBackground, Padding = 15},
                  {{"Report", report}, {"Buttons", buttons}});
  }

  static Children fileLines(const TableSummary& file) {
    const auto count = [](const std::string& name, int number) {
      return line(name + (number == 0 ? "none" : std::to_string(number)),
                  number == 0 ? theme().ErrorText : theme().BrightText);
    };
    const bool hasLanguages = !file.supportedLocales.empty();
    return {{"Rows", count("Total rows: ", file.totalRows)},
            {"Translations", count("Total translations: ", file.totalTranslations)},
            {"Languages", line("Languages: " + (hasLanguages ? file.supportedLocales : "none"),
                               hasLanguages ? theme().BrightText : theme().DimmedText)},
            {"Invalid", file.unsupportedLocales.empty()
                            ? nothing
                            : line("Invalid columns: " + file.unsupportedLocales, theme().WarningText)}};
  }

  static Children effectLines(const PatchInfo& patch) {
    const auto count = [](const std::string& name, int number, Color color) {
      return NumTranslationsLine(name, number, true, {.enabledColor = color, .disabledColor = theme().DimmedText});
    };
    Children lines;
    if (patch.includeDeletes) {
      lines = {{"DeleteEntries", count("Delete entries: ", patch.numRemovedEntries, theme().ErrorText)},
               {"DeleteTranslations", count("Delete translations: ", patch.numRemovedTranslations, theme().ErrorText)}};
    }
    lines.push_back({"AddEntries", count("Add entries: ", patch.numAddedEntries, theme().BrightText)});
    lines.push_back({"AddTranslations", count("Add translations: ", patch.numAddedTranslations, theme().BrightText)});
    lines.push_back({"Change", count("Change translations: ", patch.numChangedTranslations, theme().WarningText)});
    if (const int examples = patch.numChangedExamples; examples > 0) {
      lines.push_back({"ChangeExamples", count("Change examples: ", examples, theme().WarningText)});
    }
    if (const std::string& languages = patch.summary.newLanguages; !languages.empty()) {
      lines.push_back({"AddLanguages", line("Add languages: " + languages, theme().BrightText)});
    }
    return lines;
  }

  static Element button(std::string text, Color background, Callback<void()> onClick) {
    return TextButton({Text = std::move(text), TextSize = 12, TextColor = theme().BrightText,
                       Size = {100, BUTTON_HEIGHT}, BackgroundColor = background, BorderColor = theme().Border,
                       Activated = [onClick] { onClick(); }});
  }

  static constexpr double GAP = 5;
  static constexpr double BUTTON_HEIGHT = 35;
};

}  // namespace

Element UploadDialogContent(Shared<PatchInfo> patchInfo, Callback<void()> okay, Callback<void()> cancel) {
  return make<Content>({std::move(patchInfo), std::move(okay), std::move(cancel)});
}

}  // namespace localization_tools
