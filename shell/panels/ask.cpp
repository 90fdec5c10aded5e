#include "shell/panels/ask.h"

#include "engine/Tasks.h"
#include "shell/panels/Question.h"
#include "shell/screens/actions.h"

namespace shell {

Question::~Question() {
  // A slice may be letting it go: nobody may act upon that before the store is done.
  engine::later([end = std::move(end)] { end.resolve(std::nullopt); });
}

Promise<std::optional<int>> ask(kelta::Store& store, PanelContent content) {
  return Promise<std::optional<int>>::create([&](Resolver<std::optional<int>> end) {
    const auto question = std::make_shared<const Question>(std::move(content), std::move(end));
    store.dispatch(actions::OpenScreen{{.screen = Screen::Panel, .question = question}});
  });
}

}  // namespace shell
