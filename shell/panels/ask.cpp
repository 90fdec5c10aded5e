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

// Two presses in one frame ask once.
bool isAsked(const kelta::State& state, const PanelContent& content) {
  const OpenScreens screens = state[slices::Screens];
  const Shared<Question> top = screens.empty() ? nullptr : screens.front().route->question;
  return top && top->end && top->content.title == content.title && top->content.text == content.text &&
         top->content.report == content.report;
}

}  // namespace

Promise<std::optional<int>> ask(kelta::Store& store, PanelContent content) {
  if (isAsked(store.state(), content)) return Promise<std::optional<int>>::resolve(std::nullopt);
  return Promise<std::optional<int>>::create([&](Resolver<std::optional<int>> end) {
    const auto question = std::make_shared<const Question>(std::move(content), std::move(end));
    store.dispatch(actions::OpenScreen{{.screen = Screen::Panel, .question = question}});
  });
}

Promise<bool> adjustEdges(kelta::Store& store) {
  if (isOpen(store.state(), Screen::ScreenEdges)) co_return false;
  const auto accepted = co_await Promise<std::optional<int>>::create([&](Resolver<std::optional<int>> end) {
    const auto question = std::make_shared<const Question>(PanelContent(), std::move(end));
    store.dispatch(actions::OpenScreen{{.screen = Screen::ScreenEdges, .question = question}});
  });
  co_return accepted.has_value();
}

std::shared_ptr<void> showPanel(kelta::Store& store, PanelContent content) {
  const auto question = std::make_shared<const Question>(std::move(content), std::nullopt);
  store.dispatch(actions::OpenScreen{{.screen = Screen::Panel, .question = question}});
  return {nullptr, [&store, question](void*) {
            const OpenScreens screens = store.state()[slices::Screens];
            const auto open =
                std::ranges::find(screens, question, [](const OpenScreen& one) { return one.route->question; });
            if (open != screens.end()) store.dispatch(actions::CloseScreen{open->number});
          }};
}

std::shared_ptr<void> showWaiting(kelta::Store& store) {
  return showPanel(store, {.look = PanelLook::Waiting, .sound = {}, .report = {}});
}

}  // namespace shell
