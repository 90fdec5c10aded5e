#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "shell/games/CarouselScreen.h"
#include "shell/games/SearchHint.h"
#include "shell/games/actions.h"
#include "shell/games/slices.h"
#include "shell/games/thunks.h"
#include "shell/screens/ScreenRegistration.h"

namespace shell {

using namespace vuxel;

namespace {

struct GameSearchProps {
  std::string words = {};  // at first
  bool isOnTop = false;
  bool operator==(const GameSearchProps&) const = default;
};

struct GameSearchState {
  std::string words;
  int sort = 0;
  bool operator==(const GameSearchState&) const = default;
};

std::string titleFor(const std::string& words) { return text("Shell.SearchingForPhrase", {{"searchText", words}}); }

// What the site finds for some words, and the way to others.
class GameSearch : public Component<GameSearchProps, GameSearchState> {
  void didMount() override { search(props.words); }
  void willUnmount() override { dispatch(actions::RemoveSearch{state.sort}); }

  void search(const std::string& words) {
    const int before = state.sort;
    const int sort = thunks::beginSearch(service<Session>(), service<Analytics>(), words);
    setState([&](GameSearchState& now) { now.words = words, now.sort = sort; });
    if (before > 0) dispatch(actions::RemoveSearch{before});
  }
  Element render() override {
    return make<CarouselScreen>(
        {.title = titleFor(state.words),
         .isOnTop = props.isOnTop,
         .sort = state.sort,
         .children = {{"Hint", make<SearchHint>({.words = state.words,
                                                 .onSearch = [this](const std::string& words) { search(words); },
                                                 .attributes = {At = WHOLE}})}}});
  }
};

// The last words that were searched for on this screen.
std::string wordsOf(const kelta::State& store, const Route& route) {
  const SortList searches = store[slices::Sorts].searches;
  return searches.empty() ? route.words : searches.back()->key;
}

const ScreenRegistration SEARCH{
    Screen::GameSearch,
    {.make = [](const Route& route,
                bool isOnTop) { return make<GameSearch>({.words = route.words, .isOnTop = isOnTop}); },
     .name = [](const kelta::State& store, const Route& route) { return titleFor(wordsOf(store, route)); },
     .report =
         [](const kelta::State& store, const Route& route) {
           return analytics::Fields{{"WidgetName", "GameSearchScreen"}, {"Title", wordsOf(store, route)}};
         }}};

}  // namespace

}  // namespace shell
