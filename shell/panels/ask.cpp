#include "shell/panels/ask.h"

#include <algorithm>

#include "engine/Tasks.h"
#include "shell/panels/Question.h"
#include "shell/screens/actions.h"
#include "shell/screens/slices.h"

namespace shell {

Question::~Question() {
  // A slice may be letting it go: nobody may act upon that before the store is done.
  if (end) engine::later([resolver = *end] { resolver.resolve(std::nullopt); });
}

namespace {

class OpenPanel {
 public:
  OpenPanel(kelta::Store& store, const Shared<Question>& question) : _store(store), _question(question) {
    _store.dispatch(actions::OpenScreen{{.screen = Screen::Panel, .question = question}});
  }
  OpenPanel(const OpenPanel&) = delete;
  OpenPanel& operator=(const OpenPanel&) = delete;
  ~OpenPanel() {
    const Shared<Question> question = _question.lock();
    const OpenScreens screens = _store.state()[slices::Screens];
    const auto open = std::ranges::find(screens, question, [](const OpenScreen& one) { return one.route->question; });
    if (question && open != screens.end()) _store.dispatch(actions::CloseScreen{open->number});
  }

 private:
  kelta::Store& _store;
  const std::weak_ptr<const Question> _question;  // its screen holds it: it answers when that goes
};

PanelContent waiting() { return {.look = PanelLook::Waiting, .sound = {}, .report = {}}; }

Promise<std::optional<int>> openQuestion(kelta::Store& store, Screen screen, PanelContent content) {
  return Promise<std::optional<int>>::create([&](Resolver<std::optional<int>> end) {
    const auto question = std::make_shared<const Question>(std::move(content), std::move(end));
    store.dispatch(actions::OpenScreen{{.screen = screen, .question = question}});
  });
}

}  // namespace

Promise<std::optional<int>> ask(kelta::Store& store, PanelContent content) {
  return openQuestion(store, Screen::Panel, std::move(content));
}

Promise<bool> adjustEdges(kelta::Store& store) {
  co_return (co_await openQuestion(store, Screen::ScreenEdges, {})).has_value();
}

std::shared_ptr<void> showPanel(kelta::Store& store, PanelContent content) {
  return std::make_shared<OpenPanel>(store, std::make_shared<const Question>(std::move(content), std::nullopt));
}

std::shared_ptr<void> showWaiting(kelta::Store& store) { return showPanel(store, waiting()); }

Promise<bool> waitFor(kelta::Store& store, Promise<Done> work, std::optional<PanelContent> panel) {
  std::optional<OpenPanel> open;
  const auto end = Promise<std::optional<int>>::create([&](const Resolver<std::optional<int>>& resolver) {
    open.emplace(store, std::make_shared<const Question>(panel ? *std::move(panel) : waiting(), resolver));
    work.outcome().andThen([resolver](const auto&) { resolver.resolve(0); });
  });
  co_return (co_await end).has_value();
}

}  // namespace shell
