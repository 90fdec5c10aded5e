#include "common/localization/LocalizationProvider.h"
#include "common/session/Session.h"
#include "shell/games/CarouselScreen.h"
#include "shell/games/SearchHint.h"
#include "shell/games/actions.h"
#include "shell/games/thunks.h"
#include "shell/screens/ScreenRegistration.h"
#include "shell/screens/actions.h"

namespace shell {

using namespace vuxel;

namespace {

struct GameSearchProps {
  std::string words = {};
  bool isOnTop = false;
  bool operator==(const GameSearchProps&) const = default;
};

struct GameSearchState {
  int sort = 0;
  bool operator==(const GameSearchState&) const = default;
};

std::string titleFor(const std::string& words) { return text("Shell.SearchingForPhrase", {{"searchText", words}}); }

// What the site finds for some words, and the way to others.
class GameSearch : public Component<GameSearchProps, GameSearchState> {
  void didMount() override { search(); }
  void didUpdate(const Props& previous, const GameSearchState&) override {
    if (props.words != previous.words) search();
  }
  void willUnmount() override { dispatch(actions::RemoveSearch{state.sort}); }

  void search() {
    const int before = state.sort;
    setState(&GameSearchState::sort, thunks::beginSearch(service<Session>(), service<Analytics>(), props.words));
    if (before > 0) dispatch(actions::RemoveSearch{before});
  }
  Element render() override {
    const auto change = [this](const std::string& words) {
      dispatch(actions::ChangeRoute{context<ScreenPlace>().number, {.screen = Screen::GameSearch, .words = words}});
    };
    return make<CarouselScreen>(
        {.title = titleFor(props.words),
         .isOnTop = props.isOnTop,
         .sort = state.sort,
         .children = {
             {"Hint", make<SearchHint>({.words = props.words, .onSearch = change, .attributes = {At = WHOLE}})}}});
  }
};

const ScreenRegistration SEARCH{
    Screen::GameSearch,
    {.make = [](const Route& route,
                bool isOnTop) { return make<GameSearch>({.words = route.words, .isOnTop = isOnTop}); },
     .name = [](const kelta::State&, const Route& route) { return titleFor(route.words); },
     .report =
         [](const kelta::State&, const Route& route) {
           return analytics::Fields{{"WidgetName", "GameSearchScreen"}, {"Title", route.words}};
         }}};

}  // namespace

}  // namespace shell
