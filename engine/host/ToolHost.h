#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "base/Promise.h"
#include "base/Shared.h"
#include "engine/Live.h"
#include "engine/ObjectRef.h"
#include "engine/Values.h"

namespace engine {

class Refusals;

// A row of a localization table in the authoring tool's form; key, source and context identify it.
struct KvrEntry {
  std::string Key, Source, Context, Example;
  std::map<std::string, std::string> Values;  // translations by locale
  bool operator==(const KvrEntry&) const = default;
};

struct LocalizationTable {
  std::vector<KvrEntry> entries;
  bool hasExamples = true;  // off: of a file without that column
};

enum class ToolTheme : std::uint8_t { Light, Dark };
enum class ToolColor : std::uint8_t {
  BrightText,
  DimmedText,
  WarningText,
  ErrorText,
  LinkText,
  MainButton,
  Button,
  RibbonTab,
  Border,
  MainBackground,
  ScrollBar,
  ScrollBarBackground,
  InputFieldBackground
};
enum class ToolColorState : std::uint8_t { Default, Hover, Pressed };

struct ToolButton {
  std::string name, tooltip;
  Live<std::string> icon{{}};
  Live<bool> enabled{true}, active{false};  // active: looks pressed
  Signal<> clicked;
};

struct Toolbar {
  std::string name;
  std::vector<std::unique_ptr<ToolButton>> buttons;
};

// A window of the tool that a plug-in fills. It is there while the plug-in holds it.
class ToolWindow {
 public:
  ToolWindow(std::string id, std::string title, bool isModal, Vector2 size);
  ~ToolWindow();

  const std::string id;
  const bool isModal;
  const Vector2 size;  // a modal one's
  int number = 0;      // no two have one
  Live<std::string> title;
  Live<bool> enabled{false};  // shown
  Signal<> removed;           // by the tool
  const ObjectRef content;    // what the plug-in puts here fills the window

 private:
  friend class ToolHost;
  Connection _showing;
};

// The authoring tool as its plug-ins see it. Whoever stands for the tool shows what they make and answers its prompts.
class ToolHost {
 public:
  explicit ToolHost(const Refusals& refusals) : _refusals(refusals) {}

  std::shared_ptr<Toolbar> toolbar(std::string name);  // there while the plug-in holds it, as its windows are
  ToolButton& addButton(Toolbar& toolbar, std::string name, std::string tooltip, std::string icon);
  std::shared_ptr<ToolWindow> dock(std::string id, std::string title);
  std::shared_ptr<ToolWindow> modal(std::string title, Vector2 size);

  const std::vector<Toolbar*>& toolbars() const { return _toolbars; }
  const std::vector<ToolWindow*>& windows() const { return _windows; }
  ToolWindow* window(int number) const;  // null: gone
  Signal<> changed;                      // which of them there are, and which windows are shown

  Live<ToolTheme> theme{ToolTheme::Light};
  Color color(ToolColor name, ToolColorState state = ToolColorState::Default) const;

  std::int64_t userId = 0;                // signed in to the tool
  std::int64_t askUserId() const;         // of the tool's user service, which may fail
  bool isEditMode = true;                 // off: a game is played in the tool
  std::string locale = "en-us";           // the tool's own language
  Live<bool> capturesText{false};         // of what is shown untranslated
  Signal<const std::string&> pageOpened;  // an address, in a browser window of the tool

  // The tool's file prompts: a cancelled one fails with exactly NO_FILE_SELECTED. Without an answerer all are
  // cancelled.
  static constexpr const char* NO_FILE_SELECTED = "No file selected";
  struct Prompts {
    std::function<Promise<Shared<LocalizationTable>>()> openCsv;
    std::function<Promise<Done>(Shared<LocalizationTable>)> saveCsv;
    std::function<Promise<Done>()> exportTables, importTables;  // those that the place holds
  } prompts;
  Promise<Shared<LocalizationTable>> openCsv() const;
  Promise<Done> saveCsv(Shared<LocalizationTable> table) const;
  Promise<Done> exportTables() const;
  Promise<Done> importTables() const;
  Shared<LocalizationTable> makeTable(std::vector<KvrEntry> entries) const;  // may fail

 private:
  template <class T>
  std::shared_ptr<T> keep(std::vector<T*>& list, std::unique_ptr<T> item);
  std::shared_ptr<ToolWindow> add(std::unique_ptr<ToolWindow> window);

  const Refusals& _refusals;
  std::vector<Toolbar*> _toolbars;
  std::vector<ToolWindow*> _windows;
  int _lastNumber = 0;
};

}  // namespace engine
