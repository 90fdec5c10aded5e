#include "common/localization/LocalizationProvider.h"
#include "shell/games/CarouselScreen.h"
#include "shell/games/slices.h"
#include "shell/screens/ScreenRegistration.h"

namespace shell {

using namespace vuxel;

namespace {

struct GameGenreProps {
  SortKind kind = SortKind::Featured;
  bool isOnTop = false;
  Shared<PlaceSort> sort = {};  // from the store
  bool operator==(const GameGenreProps&) const = default;
};

// All games of one of the lists that Home shows.
class GameGenre : public Component<GameGenreProps> {
 public:
  static void mapState(const kelta::State& store, Props& props) {
    props.sort = store[slices::Sorts].shownOf(props.kind);
  }

 private:
  Element render() override {
    return make<CarouselScreen>({.title = homeTitleOf(props.kind, props.sort),
                                 .isOnTop = props.isOnTop,
                                 .sort = props.sort ? props.sort->number : 0});
  }
};

SortKind kindOf(const Route& route) { return fromText<SortKind>(route.words).value_or(SortKind::Featured); }

const ScreenRegistration GENRE{
    Screen::GameGenre,
    {.make = [](const Route& route,
                bool isOnTop) { return make<GameGenre>({.kind = kindOf(route), .isOnTop = isOnTop}); },
     .name = [](const kelta::State& store,
                const Route& route) { return homeTitleOf(kindOf(route), store[slices::Sorts].shownOf(kindOf(route))); },
     .report =
         [](const kelta::State& store, const Route& route) {
           const std::string key = homeTitleKeyOf(kindOf(route));
           const Shared<PlaceSort> sort = store[slices::Sorts].shownOf(kindOf(route));
           return analytics::Fields{{"WidgetName", "BaseCarouselScreen"},
                                    {"Title", key.empty() && sort ? sort->name : key}};
         }}};

}  // namespace

}  // namespace shell
