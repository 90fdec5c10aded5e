#include "engine/host/ToolHost.h"

#include "engine/Object.h"
#include "engine/host/Refusals.h"

namespace engine {

namespace {

constexpr Color hex(std::uint32_t code) { return rgb((code >> 16) & 0xFF, (code >> 8) & 0xFF, code & 0xFF); }

struct Tones {
  Color light, dark;
};

Tones tonesOf(ToolColor name, ToolColorState state) {
  switch (name) {
    case ToolColor::BrightText: return {hex(0x1F2328), hex(0xE6E8EB)};
    case ToolColor::DimmedText: return {hex(0x868D96), hex(0x858C96)};
    case ToolColor::WarningText: return {hex(0xA85400), hex(0xF0A04B)};
    case ToolColor::ErrorText: return {hex(0xC62828), hex(0xFF7B72)};
    case ToolColor::LinkText: return {hex(0x1565C0), hex(0x6CB2FF)};
    case ToolColor::MainButton: return {hex(0x9CCBFA), hex(0x1F62B0)};
    case ToolColor::RibbonTab: return {hex(0xE9ECEF), hex(0x33373D)};
    case ToolColor::Border: return {hex(0xBFC5CC), hex(0x17191C)};
    case ToolColor::MainBackground: return {hex(0xFAFBFC), hex(0x2A2D32)};
    case ToolColor::ScrollBar: return {hex(0xB4BBC3), hex(0x5B626C)};
    case ToolColor::ScrollBarBackground: return {hex(0xEEF0F2), hex(0x24272B)};
    case ToolColor::InputFieldBackground: return {hex(0xFFFFFF), hex(0x1E2024)};
    case ToolColor::Button: break;
  }
  switch (state) {
    case ToolColorState::Hover: return {hex(0xDCE9F8), hex(0x3D444D)};
    case ToolColorState::Pressed: return {hex(0xB9D6F5), hex(0x1A4E8A)};
    case ToolColorState::Default: break;
  }
  return {hex(0xFAFBFC), hex(0x2A2D32)};
}

template <class T>
Promise<T> cancelled() {
  return Promise<T>::reject(Failure(ToolHost::NO_FILE_SELECTED));
}

}  // namespace

ToolWindow::ToolWindow(std::string name, std::string words, bool isOnTop, Vector2 extent)
    : id(std::move(name)),
      isModal(isOnTop),
      size(extent),
      title(std::move(words)),
      content(create(Kind::Frame,
                     {Name = id, Size = Length2(1, 0, 1, 0), BackgroundTransparency = 1.0, ClipsDescendants = true})) {}

ToolWindow::~ToolWindow() {
  // A plug-in may let it go when it is closed, before all have heard of that.
  enabled.changed.disconnectAll();
  title.changed.disconnectAll();
  removed.disconnectAll();
  if (content) content->destroy();
}

template <class T>
std::shared_ptr<T> ToolHost::keep(std::vector<T*>& list, std::unique_ptr<T> item) {
  const std::shared_ptr<T> kept(item.release(), [this, &list](T* gone) {
    std::erase(list, gone);
    changed.fireGuarded();
    delete gone;
  });
  list.push_back(kept.get());
  changed.fireGuarded();
  return kept;
}

std::shared_ptr<Toolbar> ToolHost::toolbar(std::string name) {
  return keep(_toolbars, std::make_unique<Toolbar>(Toolbar{std::move(name), {}}));
}

ToolButton& ToolHost::addButton(Toolbar& toolbar, std::string name, std::string tooltip, std::string icon) {
  auto button = std::make_unique<ToolButton>();
  button->name = std::move(name);
  button->tooltip = std::move(tooltip);
  button->icon.set(std::move(icon));
  toolbar.buttons.push_back(std::move(button));
  changed.fireGuarded();
  return *toolbar.buttons.back();
}

std::shared_ptr<ToolWindow> ToolHost::dock(std::string id, std::string title) {
  return add(std::make_unique<ToolWindow>(std::move(id), std::move(title), false, Vector2()));
}

std::shared_ptr<ToolWindow> ToolHost::modal(std::string title, Vector2 size) {
  return add(std::make_unique<ToolWindow>(title, title, true, size));
}

std::shared_ptr<ToolWindow> ToolHost::add(std::unique_ptr<ToolWindow> window) {
  window->number = ++_lastNumber;
  window->_showing = window->enabled.changed.connect([this] { changed.fireGuarded(); });
  return keep(_windows, std::move(window));
}

ToolWindow* ToolHost::window(int number) const {
  for (ToolWindow* const window : _windows) {
    if (window->number == number) return window;
  }
  return nullptr;
}

Color ToolHost::color(ToolColor name, ToolColorState state) const {
  const Tones tones = tonesOf(name, state);
  return theme.get() == ToolTheme::Light ? tones.light : tones.dark;
}

std::int64_t ToolHost::askUserId() const {
  _refusals.check("tool.userId");
  return userId;
}

Promise<Shared<LocalizationTable>> ToolHost::openCsv() const {
  return prompts.openCsv ? prompts.openCsv() : cancelled<Shared<LocalizationTable>>();
}

Promise<Done> ToolHost::saveCsv(Shared<LocalizationTable> table) const {
  return prompts.saveCsv ? prompts.saveCsv(std::move(table)) : cancelled<Done>();
}

Promise<Done> ToolHost::exportTables() const {
  return prompts.exportTables ? prompts.exportTables() : cancelled<Done>();
}

Promise<Done> ToolHost::importTables() const {
  return prompts.importTables ? prompts.importTables() : cancelled<Done>();
}

Shared<LocalizationTable> ToolHost::makeTable(std::vector<KvrEntry> entries) const {
  _refusals.check("tool.table");
  return share(LocalizationTable{std::move(entries)});
}

}  // namespace engine
